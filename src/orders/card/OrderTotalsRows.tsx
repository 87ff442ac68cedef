/*
 * Shows the money summary of an order: optional rows, then one total. The rows come from summing
 * the order lines and, with an invoice, from the invoice's own base and IVA, while the total is
 * handed in and not computed here.
 */
import { formatCOP } from '@/core/formatting/money';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { DocumentoElectronico } from '@/orders/card/electronicInvoice';
import styles from '@/orders/card/OrderInvoiceCard.module.css';
import { summarizeOrderTotals } from '@/orders/card/orderTotals';

export interface OrderTotalsRowsProps {
  lines: ItemPedido[];
  /** Pesos. */
  totalFinal: number;
  /** Only of an order that is invoiced electronically. */
  invoice?: DocumentoElectronico;
  /** The card's own buttons follow below. */
  isAboveActions: boolean;
}

/** Less than a cent is what computing with percents leaves over. */
const CENT = 0.01;

export function OrderTotalsRows(props: OrderTotalsRowsProps) {
  const { lines, totalFinal, invoice, isAboveActions } = props;
  const { gross, totalDiscount, returnDiscount } = summarizeOrderTotals(lines);
  const hasDiscount = totalDiscount > CENT;
  // Returns count as negative, so the comparison is mirrored: -8000 gives a row, -0.004 doesn't.
  const hasReturns = returnDiscount < -CENT;

  // The names also serve as React keys, so no two rows may share one.
  const rows: [string, string][] = [];
  if (hasDiscount || hasReturns) rows.push(['Subtotal Productos', formatCOP(gross)]);
  // This amount is positive and gets its minus here; the one for returns already carries its sign.
  if (hasDiscount) rows.push(['Descuento Total', `- ${formatCOP(totalDiscount)}`]);
  if (hasReturns) rows.push(['Desc. Devolución', formatCOP(returnDiscount)]);
  if (invoice) {
    rows.push(['Subtotal', formatCOP(invoice.baseTotal)], ['IVA', formatCOP(invoice.ivaTotal)]);
  }

  // An invoice total of 0 falls back on `totalFinal`.
  return (
    <>
      {rows.length > 0 && (
        <dl className={styles.totals}>
          {rows.map(([name, amount]) => (
            <div key={name}>
              <dt>{name}</dt>
              <dd>{amount}</dd>
            </div>
          ))}
        </dl>
      )}
      <p className={`${styles.totalFinal} ${isAboveActions ? styles.aboveActions : ''}`}>
        {invoice ? 'Total factura' : 'Total Final'} <b>{formatCOP(invoice?.total || totalFinal)}</b>
      </p>
    </>
  );
}
