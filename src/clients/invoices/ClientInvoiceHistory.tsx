/*
 * Shows the orders of one client in a table, with buttons to view, edit or delete each.
 * `ClientInvoiceHistory` decides between the table, a loading state and an error, so
 * `InvoicesOfClient` can count on a client being there. The host's optional callbacks steer the
 * buttons: edit and delete appear only with theirs, while viewing falls back to a dialog kept by
 * this screen. The orders come in as props and aren't changed here, so an edit or deletion shows
 * once the host passes a new `allPedidos`.
 */
import { Eye, type LucideIcon, Pencil, ReceiptText, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { formatCOP } from '@/core/formatting/money';
import { confirmAction } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Usuario } from '@/core/users/userRecords';
import styles from './ClientInvoiceHistory.module.css';
import { invoiceNumber, invoiceSeller, invoicesOfClient } from './clientInvoices';
import { InvoiceDetail } from './InvoiceDetail';

export interface ClientInvoiceHistoryProps {
  cliente?: Cliente;
  allPedidos: Pedido[];
  adminUsers: Usuario[];
  /** Without it there is no edit button. */
  onEditPedido?(orderId: string): void;
  /** Without it the screen shows the order itself. */
  onViewPedido?(orderId: string): void;
  /** Without it there is no delete button. */
  onDeletePedido?(orderId: string): void | Promise<void>;
}

const COLUMNS = ['Nº Factura', 'Fecha', 'Vendedor', 'Total', 'Acciones'];
/**
 * Titles here must be spelled as in `COLUMNS`, since the heads are matched by text; one that
 * differs gets no `num` class.
 */
const RIGHT_COLUMNS = ['Total', 'Acciones'];

/** Every order of one client. */
export function ClientInvoiceHistory({ cliente, ...rest }: ClientInvoiceHistoryProps) {
  // Called before the returns below, as React needs the same hooks in the same order on every
  // render.
  const awaitsClients = useIsAwaited('clients');
  // A given client wins even while the client list is still awaited; the error appears only when
  // nothing is awaited and there is no client.
  if (cliente) return <InvoicesOfClient client={cliente} {...rest} />;
  if (awaitsClients) return <LoadingRows />;
  return (
    <p className="notice error" role="alert">
      Error: No se ha seleccionado un cliente.
    </p>
  );
}

interface InvoicesOfClientProps extends Omit<ClientInvoiceHistoryProps, 'cliente'> {
  client: Cliente;
}

function InvoicesOfClient(props: InvoicesOfClientProps) {
  const { client, onEditPedido, onViewPedido, onDeletePedido } = props;
  const { allPedidos: orders, adminUsers: users } = props;
  // Matters only for an empty table: it tells orders still on their way from a client that has
  // none.
  const awaitsOrders = useIsAwaited('orders');
  // Id of the order in the dialog, null when closed. The view button sets it only if the host gave
  // no `onViewPedido`; both functions take the order's id, so one call serves either.
  const [openId, setOpenId] = useState<string | null>(null);
  const invoices = invoicesOfClient(orders, client);
  // Looked up anew on each render instead of keeping the order itself, so the dialog shows the
  // current record and goes away when the order leaves the list.
  const openOrder = openId === null ? undefined : orders.find(({ id }) => id === openId);

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ReceiptText size={20} aria-hidden="true" />}
        title="Historial de Facturas"
        subtitle={client.nombre}
        className={styles.header}
      />

      <div className="table-frame">
        <table className="record-table">
          <thead>
            <tr>
              {COLUMNS.map((title) => (
                <th
                  key={title}
                  className={RIGHT_COLUMNS.includes(title) ? 'num' : undefined}
                  scope="col"
                >
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {invoices.map((order) => (
              <tr key={order.id}>
                <td className="cell-name" data-label="Factura">
                  <b>{invoiceNumber(order)}</b>
                </td>
                <td data-label="Fecha">{order.fecha}</td>
                <td data-label="Vendedor">{invoiceSeller(order, users)}</td>
                <td className={`cell-amount ${styles.total}`} data-label="Total">
                  {formatCOP(order.total)}
                </td>
                <td className="cell-actions">
                  {onEditPedido ? (
                    <Action
                      label="Editar Factura"
                      Icon={Pencil}
                      onPress={() => onEditPedido(order.id)}
                    />
                  ) : null}
                  {onDeletePedido ? (
                    <Action
                      label="Eliminar Factura"
                      Icon={Trash2}
                      isDangerous
                      onPress={() =>
                        confirmAction('¿Eliminar factura permanentemente?', () =>
                          onDeletePedido(order.id),
                        )
                      }
                    />
                  ) : null}
                  <Action
                    label="Ver Detalle"
                    Icon={Eye}
                    onPress={() => (onViewPedido ?? setOpenId)(order.id)}
                  />
                </td>
              </tr>
            ))}
            {invoices.length ? null : (
              <tr>
                <td className={styles.nothing} colSpan={COLUMNS.length}>
                  {awaitsOrders ? 'Cargando...' : 'Este cliente no tiene facturas en el historial.'}
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </div>

      {openOrder ? (
        <InvoiceDetail
          order={openOrder}
          client={client}
          seller={invoiceSeller(openOrder, users)}
          onClose={() => setOpenId(null)}
        />
      ) : null}
    </div>
  );
}

interface ActionProps {
  label: string;
  Icon: LucideIcon;
  isDangerous?: boolean;
  onPress(): void;
}

/**
 * The icon has no text, so `label` serves both as the name for screen readers and as the tooltip.
 * `onPress` is called without the click event, so no handler receives it as an argument.
 */
function Action({ label, Icon, isDangerous, onPress }: ActionProps) {
  return (
    <button
      className={isDangerous ? 'icon-btn danger' : 'icon-btn'}
      type="button"
      aria-label={label}
      title={label}
      onClick={() => onPress()}
    >
      <Icon aria-hidden="true" />
    </button>
  );
}
