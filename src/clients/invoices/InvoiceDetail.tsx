/*
 * Shows one order as a dialog: facts about client and sale, the lines with the total, and a
 * comment if there is one. Business name, address and district recorded in the order go before the
 * client's own data, which only fills gaps. Line subtotals and the total are the stored ones;
 * nothing is added up or compared here.
 */
import { ReceiptText } from 'lucide-react';
import { Modal } from '@/controls/Modal';
import { formatCOP } from '@/core/formatting/money';
import type { Cliente } from '@/core/records/cliente';
import { unitsByUnidadesOrOlderName } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import styles from './ClientInvoiceHistory.module.css';
import { invoiceNumber } from './clientInvoices';

export interface InvoiceDetailProps {
  order: Pedido;
  client: Cliente;
  seller: string;
  /**
   * Has to make the parent stop rendering the dialog, since `Modal` gets a fixed `open` here.
   */
  onClose(): void;
}

/** Above the application's other dialogs. */
const LAYER = 10020;
const UNKNOWN = 'N/A';

export function InvoiceDetail({ order, client, seller, onClose }: InvoiceDetailProps) {
  // `||` and not `??`, so an empty text falls through to the next source as well.
  const business = order.clienteNombre || client.nombre_negocio;
  // Pairs of label and value; the labels are also the React keys and must differ. An empty value
  // is shown as `UNKNOWN`.
  const facts = [
    ['Nombre Cliente', client.nombre],
    ['Nombre Negocio', business],
    ['Dirección', order.clienteDireccion || order.direccion || client.direccion],
    ['Barrio', order.clienteBarrio || order.barrio || client.barrio],
    ['Fecha y Hora', `${order.fecha ?? ''} @ ${order.hora ?? ''}`],
    ['Vendedor', seller],
  ];
  // The first of the three that isn't empty is shown; with none the whole section is left out.
  const comment = order.comentario || order.notas || order.observaciones;
  // The subtitle drops empty parts before joining, so without a business it reads "#FV-120 · Ana"
  // with no separator left over.
  return (
    <Modal
      open
      onClose={onClose}
      maxWidth="920px"
      zIndex={LAYER}
      title={
        <span className={styles.title}>
          <ReceiptText aria-hidden="true" />
          Detalle de Factura
        </span>
      }
      subtitle={[`#${invoiceNumber(order)}`, client.nombre || 'Cliente', business]
        .filter(Boolean)
        .join(' · ')}
    >
      <div className="layout-stack-lg">
        <dl className={styles.facts}>
          {facts.map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value || UNKNOWN}</dd>
            </div>
          ))}
        </dl>

        <section className="layout-section">
          <h3>Items</h3>
          {order.items?.length ? (
            <Lines order={order} />
          ) : (
            <p className="muted">Esta factura no tiene líneas cargadas.</p>
          )}
          <p className={styles.sum}>
            <span>TOTAL:</span>
            <strong>{formatCOP(order.total)}</strong>
          </p>
        </section>

        {comment ? (
          <section className="layout-section">
            <h3>Comentario</h3>
            <p className={styles.comment}>{comment}</p>
          </section>
        ) : null}
      </div>
    </Modal>
  );
}

/**
 * Rendered only for an order with at least one line, which is why `items` is read without a guard.
 */
function Lines({ order }: Pick<InvoiceDetailProps, 'order'>) {
  return (
    <div className="table-frame">
      <table className="record-table">
        <thead>
          <tr>
            <th scope="col">SKU</th>
            <th scope="col">Producto</th>
            <th className="num" scope="col">
              Cant.
            </th>
            <th className="num" scope="col">
              Precio
            </th>
            <th className="num" scope="col">
              Subtotal
            </th>
          </tr>
        </thead>
        <tbody>
          {order.items.map((line, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a product may stand on several lines, which never move
            <tr key={place}>
              <td data-label="SKU:">{line.sku || '-'}</td>
              <td className="cell-name">
                <b>{line.nombre}</b>
                {line.presentacion ? <small>{line.presentacion}</small> : null}
              </td>
              <td className="num" data-label="Cant.">
                {unitsByUnidadesOrOlderName(line)}
              </td>
              <td className="num" data-label="Precio">
                {formatCOP(line.precio)}
              </td>
              <td className={`cell-amount ${styles.total}`} data-label="Subtotal">
                {formatCOP(line.subtotal)}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
