import { useDeferredValue, useState } from 'react';
import { Modal } from '@/controls/Modal';
import { TabMenu } from '@/controls/TabMenu';
import type { Cliente } from '@/core/records/cliente';
import type { ZoneExclusion, ZoneInclusion } from '@/core/records/zoneRecords';
import { similarBarrioExclusions } from '@/routes/zones/barrioSimilarity';
import { clientIdOf } from '@/routes/zones/clientGps';
import { ClientNameCell, ZoneTable } from '@/routes/zones/view/ZoneTable';
import { matchesZoneSearch } from '@/routes/zones/view/zoneSearch';
import styles from './Zones.module.css';

export interface ExcludedClientsDialogProps {
  inclusion: ZoneInclusion;
  onAdd(client: Cliente): void;
  onClose(): void;
}

const COLUMNS = ['CLIENTE / NEGOCIO', 'DIRECCIÓN', 'BARRIO', 'RAZÓN EXCLUSIÓN', 'ACCIÓN'];

/** Its list is taken when it opens, so that no row moves but the one that is added. */
export function ExcludedClientsDialog({ inclusion, onAdd, onClose }: ExcludedClientsDialogProps) {
  const [entries, setEntries] = useState(inclusion.clientesExcluidos);
  const [filter, setFilter] = useState<'TODOS' | 'SIMILARES_BARRIO'>('TODOS');
  const [search, setSearch] = useState('');
  const wanted = useDeferredValue(search);
  const similar = [...similarBarrioExclusions(inclusion, entries)];
  const rows = (filter === 'TODOS' ? entries : similar).filter(({ cliente, razon }) =>
    matchesZoneSearch(wanted, cliente, razon),
  );

  const add = (entry: ZoneExclusion) => {
    setEntries(entries.filter((other) => other !== entry));
    onAdd(entry.cliente);
  };
  const cellsOf = (entry: ZoneExclusion) => (
    <>
      <ClientNameCell client={entry.cliente} />
      <td>{entry.cliente.direccion || 'N/A'}</td>
      <td>{entry.cliente.barrio || 'N/A'}</td>
      <td className={styles.reason}>{entry.razon}</td>
      <td className={styles.actions}>
        <button type="button" className={`btn small ${styles.add}`} onClick={() => add(entry)}>
          Agregar
        </button>
      </td>
    </>
  );

  return (
    <Modal
      open
      maxWidth="1000px"
      title={`Clientes Cercanos / Excluidos (${entries.length})`}
      subtitle="Estos clientes quedaron fuera de la inclusión automática por GPS. Puedes agregarlos manualmente."
      onClose={onClose}
    >
      <div className="layout-stack-md">
        <TabMenu
          label="Filtro"
          active={filter}
          onSelect={(chosen: typeof filter) => setFilter(chosen)}
          tabs={[
            { id: 'TODOS', label: `Todos (${entries.length})` },
            { id: 'SIMILARES_BARRIO', label: `Similitud barrio (${similar.length})` },
          ]}
        />
        <div className="search-bar">
          <input
            placeholder="Buscar"
            aria-label="Buscar clientes"
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        </div>
        <ZoneTable
          columns={COLUMNS}
          rows={rows}
          keyOf={({ cliente }) => clientIdOf(cliente)}
          cellsOf={cellsOf}
          emptyText={
            search.trim() ? 'No hay coincidencias con la búsqueda.' : 'No hay clientes excluidos.'
          }
        />
      </div>
    </Modal>
  );
}
