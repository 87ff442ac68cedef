import type { CSSProperties } from 'react';
import { PageCheckbox } from '@/controls/PageCheckbox';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import { formatCOP } from '@/core/formatting/money';
import { OrderActions, type OrderActionsContext } from '@/orders/list/OrderActions';
import { OrderStatusBadge } from '@/orders/list/OrderStatusBadge';
import type { OrderRow } from '@/orders/list/orderRow';
import type { OrderSelection } from '@/orders/list/useOrderSelection';
import styles from './PedidosList.module.css';

interface OrdersTableProps {
  rows: OrderRow[];
  selection: OrderSelection;
  actions: OrderActionsContext;
  /** Absent for who may not see the indicators. */
  onViewClientKPI?(clientId: string): void;
}

const COLUMNS = [
  { title: 'Remisión' },
  { title: 'Electrónica' },
  { title: 'Fecha' },
  { title: 'Cliente' },
  { title: 'Ciudad' },
  { title: 'Vendedor' },
  { title: 'Items', className: 'num' },
  { title: 'Estado' },
  { title: 'Total', className: 'num' },
  { title: 'Acciones' },
];

export function OrdersTable({ rows, selection, actions, onViewClientKPI }: OrdersTableProps) {
  // Enlarged text makes the rows higher.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    TABLE_ROW,
  );
  const canSelect = actions.rights.select;
  const isWhole = rows.length > 0 && rows.every(({ order }) => selection.has(order.id));
  return (
    <div className="table-frame">
      <div ref={listRef} className="pedidos-table-container">
        <table className={styles.table} aria-label="Pedidos">
          <thead>
            <tr className="pedidos-grid-header">
              <th>
                {canSelect ? (
                  <PageCheckbox
                    label="Seleccionar todos los pedidos"
                    isWhole={isWhole}
                    isPartial={selection.ids.length > 0 && !isWhole}
                    onTick={(isTicked) =>
                      selection.replace(isTicked ? rows.map(({ order }) => order.id) : [])
                    }
                  />
                ) : null}
              </th>
              {COLUMNS.map(({ title, className }) => (
                <th key={title} className={className}>
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.slice(first, end).map((row, place, drawn) => (
              <TableRow
                key={row.order.id}
                row={row}
                place={first + place}
                measure={measureRow}
                isSelected={selection.has(row.order.id)}
                // Room for the rows that aren't drawn.
                style={{
                  marginTop: place === 0 ? spaceBefore : undefined,
                  marginBottom: place === drawn.length - 1 ? spaceAfter : undefined,
                }}
                onToggle={canSelect ? selection.toggle : undefined}
                actions={actions}
                onViewClientKPI={onViewClientKPI}
              />
            ))}
          </tbody>
        </table>
      </div>
    </div>
  );
}

interface TableRowProps {
  row: OrderRow;
  /** In the list. */
  place: number;
  measure(row: HTMLElement | null): void;
  isSelected: boolean;
  style: CSSProperties;
  /** Absent for who may do nothing with a selection. */
  onToggle?(orderId: string): void;
  actions: OrderActionsContext;
  onViewClientKPI?(clientId: string): void;
}

function TableRow(props: TableRowProps) {
  const { row, place, measure, isSelected, style, onToggle, actions, onViewClientKPI } = props;
  const { order } = row;
  const names = (
    <>
      {row.business}
      {row.contact ? <small>{row.contact}</small> : null}
    </>
  );
  return (
    <tr
      ref={measure}
      className={`pedidos-grid-row ${styles.row}${isSelected ? ' selected' : ''}`}
      style={style}
      data-index={place}
    >
      <td>
        {onToggle ? (
          <input
            type="checkbox"
            aria-label="Seleccionar pedido"
            checked={isSelected}
            onChange={() => onToggle(order.id)}
          />
        ) : null}
      </td>
      <td className={styles.strong}>{row.number}</td>
      <td>
        {row.electronicNumber ? (
          <ElectronicNumber number={row.electronicNumber} onOpen={() => actions.onView(order.id)} />
        ) : (
          '—'
        )}
      </td>
      <td>{row.day}</td>
      <td className={styles.client} title={row.business}>
        {onViewClientKPI && order.clienteId ? (
          <button type="button" onClick={() => onViewClientKPI(order.clienteId)}>
            {names}
          </button>
        ) : (
          names
        )}
      </td>
      <td>{order.ciudad || 'N/A'}</td>
      <td title={row.seller}>{row.seller}</td>
      <td className="num">{row.lines}</td>
      <td>
        <OrderStatusBadge state={order.estado} />
      </td>
      <td className={`num ${styles.strong}`}>{formatCOP(order.total)}</td>
      <td className={styles.actions}>
        <OrderActions row={row} context={actions} />
      </td>
    </tr>
  );
}

/** The number of the electronic invoice, as the way to its order. */
export function ElectronicNumber({ number, onOpen }: { number: string; onOpen(): void }) {
  return (
    <button className={styles.electronic} type="button" onClick={onOpen}>
      {number}
    </button>
  );
}
