import { Check, Plus } from 'lucide-react';
import { useDeferredValue, useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';
import { useListWindow } from '@/controls/useListWindow';
import type { Cliente } from '@/core/records/cliente';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { chartContrastText } from '@/kpi/engine/chart/chartColors';
import { availableClients } from '@/routes/manager/operations/routeDataPatches';
import { type RutaOptimizada, routeEntryId } from '@/routes/services/routeRecords';
import styles from './dialogs.module.css';

export interface AddClientsDialogProps {
  route: RutaOptimizada;
  clients: readonly Cliente[];
  /** The open route's colour. */
  color: string;
  /** Resolves with whether they were added. */
  onAdd(chosen: Cliente[]): Promise<boolean>;
  onClose(): void;
}

const ROW = { height: 64 };

const searchTextOf = ({ nombre, nombre_negocio, barrio, ciudad, telefono }: Cliente) =>
  [nombre, nombre_negocio, barrio, ciudad, telefono].join('\n').toLowerCase();

/** Steps aside while the clients are added, and comes back with its selection when that fails. */
export function AddClientsDialog({ route, clients, color, onAdd, onClose }: AddClientsDialogProps) {
  const isMobile = useIsMobile();
  const [isAdding, setAdding] = useState(false);
  const [selected, setSelected] = useState<readonly string[]>([]);
  const [search, setSearch] = useState('');
  const known = useDeferredValue<readonly Cliente[] | null>(clients, null);
  const wanted = useDeferredValue(search).toLowerCase();
  const available = availableClients(known ?? [], route);
  const texts = available.map(searchTextOf);
  const found = available.filter((_, place) => texts[place]?.includes(wanted));
  const chosen = available.filter((client) => selected.includes(routeEntryId(client)));

  const toggleClientSelection = (id: string) =>
    setSelected(
      selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id],
    );
  const add = async () => {
    setAdding(true);
    if (await onAdd(chosen)) onClose();
    else setAdding(false);
  };

  return (
    <Modal
      open={!isAdding}
      onClose={onClose}
      title="Agregar Clientes a la Ruta"
      subtitle="Selecciona clientes para esta ruta."
      footer={
        <>
          {!isMobile && (
            <button type="button" className="btn" onClick={onClose}>
              Cancelar
            </button>
          )}
          <button
            type="button"
            className="btn primary"
            style={
              chosen.length
                ? { backgroundColor: color, color: chartContrastText(color) }
                : undefined
            }
            disabled={!chosen.length}
            onClick={add}
          >
            <Check aria-hidden="true" /> Agregar ({chosen.length})
          </button>
        </>
      }
    >
      <div className={styles.picker}>
        <div className="search-bar">
          <input
            placeholder="Buscar"
            aria-label="Buscar clientes"
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        </div>
        {!known && <LoadingRows label="Cargando clientes disponibles..." />}
        {known && !available.length && (
          <EmptyState list="clients" message="No hay clientes sin ruta asignada." />
        )}
        <AvailableClients clients={found} selected={selected} onToggle={toggleClientSelection} />
      </div>
    </Modal>
  );
}

function AvailableClients(props: {
  clients: readonly Cliente[];
  selected: readonly string[];
  onToggle(id: string): void;
}) {
  const { listRef, first, end, spaceBefore, spaceAfter } = useListWindow(props.clients.length, ROW);
  return (
    <div ref={listRef} className={styles.clients}>
      <div style={{ paddingTop: spaceBefore, paddingBottom: spaceAfter }}>
        {props.clients.slice(first, end).map((client, place) => {
          const id = routeEntryId(client);
          return (
            <AvailableClientRow
              key={id}
              client={client}
              position={first + place + 1}
              isSelected={props.selected.includes(id)}
              onToggle={() => props.onToggle(id)}
            />
          );
        })}
      </div>
    </div>
  );
}

function AvailableClientRow(props: {
  client: Cliente;
  position: number;
  isSelected: boolean;
  onToggle(): void;
}) {
  const { isSelected } = props;
  const { nombre, nombre_negocio, ciudad, barrio } = props.client;
  return (
    <button
      type="button"
      className={styles.client}
      style={ROW}
      aria-label={`${isSelected ? 'Quitar selección de' : 'Agregar'} ${nombre || nombre_negocio || 'cliente'}`}
      data-selected={isSelected}
      onClick={props.onToggle}
    >
      <small>{props.position}</small>
      <span>
        <b className="cut">{nombre || 'Cliente sin nombre'}</b>
        {nombre_negocio && nombre_negocio !== nombre && (
          <small className="cut">{nombre_negocio}</small>
        )}
        <small className="cut">
          {[ciudad, barrio].filter(Boolean).join(' · ') || 'Ubicación sin definir'}
        </small>
      </span>
      <i title={isSelected ? 'Seleccionado' : 'Agregar cliente'}>
        {isSelected ? <Check size={18} /> : <Plus size={18} />}
      </i>
    </button>
  );
}
