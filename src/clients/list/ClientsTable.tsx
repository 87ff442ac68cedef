import { memo } from 'react';
import { ClientActions, type ClientActionsContext } from '@/clients/list/ClientActions';
import { clientSellerName, lacksPosition } from '@/clients/list/clientListRules';
import type { ClientSelection } from '@/clients/list/useClientSelection';
import { PageCheckbox } from '@/controls/PageCheckbox';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import type { Cliente } from '@/core/records/cliente';
import type { Usuario } from '@/core/users/userRecords';
import styles from './ClientesList.module.css';

interface ClientsTableProps {
  rows: Cliente[];
  vendedores: Usuario[];
  /** The host's selected client. */
  selectedClientId?: string;
  /** Null: none any more. */
  onSelect(clientCode: string | null): void;
  selection: ClientSelection;
  detectsLost: boolean;
  actions: ClientActionsContext;
}

const COLUMNS = [
  'Cliente',
  'NIT',
  'Celular',
  'Zona',
  'Barrio',
  'Vendedor',
  'Ciudad',
  'Acciones',
] as const;

export function ClientsTable({
  rows,
  vendedores,
  selectedClientId,
  onSelect,
  selection,
  detectsLost,
  actions,
}: ClientsTableProps) {
  const { listRef, first, end, spaceBefore, spaceAfter } = useListWindow(rows.length, TABLE_ROW);
  const canSelect = actions.rights.select;
  const ticked = rows.filter(({ codigo }) => selection.codes.has(codigo));
  const isWhole = ticked.length === rows.length;
  return (
    <div className="table-frame">
      <div ref={listRef} className={`table-container ${styles.scrolls}`}>
        <table className={`clients-table ${styles.table}`} aria-label="Clientes">
          <thead>
            <tr>
              {canSelect ? (
                <th className={styles.tick}>
                  <PageCheckbox
                    label="Seleccionar todos en esta página"
                    isWhole={isWhole}
                    isPartial={ticked.length > 0 && !isWhole}
                    onTick={(isTicked) =>
                      selection.mark(
                        rows.map(({ codigo }) => codigo),
                        isTicked,
                      )
                    }
                  />
                </th>
              ) : null}
              {COLUMNS.map((title) => (
                <th key={title} scope="col">
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <Space height={spaceBefore} />
          <tbody>
            {rows.slice(first, end).map((client) => (
              <ClientRow
                key={client.id}
                client={client}
                seller={clientSellerName(client, vendedores)}
                isSelected={client.codigo === selectedClientId}
                isTicked={selection.codes.has(client.codigo)}
                isLost={detectsLost && lacksPosition(client)}
                onSelect={onSelect}
                onTick={canSelect ? selection.mark : undefined}
                actions={actions}
              />
            ))}
          </tbody>
          <Space height={spaceAfter} />
        </table>
      </div>
    </div>
  );
}

/** Stands for rows that aren't drawn; a group of its own, so that the stripes go on. */
function Space({ height }: { height: number }) {
  return height > 0 ? (
    <tbody aria-hidden="true">
      <tr style={{ height }} />
    </tbody>
  ) : null;
}

interface ClientRowProps {
  client: Cliente;
  seller: string;
  isSelected: boolean;
  isTicked: boolean;
  isLost: boolean;
  onSelect(clientCode: string | null): void;
  /** Absent for who may do nothing with a selection. */
  onTick?: ClientSelection['mark'];
  actions: ClientActionsContext;
}

/** Drawn again only when something of its own changes: a page holds up to 500. */
const ClientRow = memo(function ClientRow(props: ClientRowProps) {
  const { client, seller, isSelected, isTicked, isLost, onSelect, onTick, actions } = props;
  return (
    <tr
      className={isSelected ? styles.selected : undefined}
      aria-selected={isSelected}
      onClick={() => onSelect(isSelected ? null : client.codigo)}
    >
      {onTick ? (
        // biome-ignore lint/a11y/useKeyWithClickEvents: only holds clicks back from the row
        <td className={styles.tick} onClick={(event) => event.stopPropagation()}>
          <input
            type="checkbox"
            aria-label={`Seleccionar ${client.nombre}`}
            checked={isTicked}
            onChange={({ target }) => onTick([client.codigo], target.checked)}
          />
        </td>
      ) : null}
      <td className={styles.name}>
        <button type="button">{client.nombre}</button>
        {client.nombre_negocio ? <small>{client.nombre_negocio}</small> : null}
      </td>
      <td>{client.nit || 'N/A'}</td>
      <td>{client.celular || 'N/A'}</td>
      <td>{client.zona || 'N/A'}</td>
      <td>{client.barrio || 'N/A'}</td>
      <td title={seller}>{seller}</td>
      <td>{client.ciudad || 'N/A'}</td>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: only holds clicks back from the row */}
      <td className={styles.actions} onClick={(event) => event.stopPropagation()}>
        <ClientActions client={client} isLost={isLost} context={actions} />
      </td>
    </tr>
  );
});
