/*
 * Draws the heading of the card, where the title, the number and the line below them all turn on
 * whether `invoice` is given.
 */
import type { DocumentoElectronico } from '@/orders/card/electronicInvoice';
import styles from '@/orders/card/OrderInvoiceCard.module.css';

export interface OrderCardHeaderProps {
  /** Only of an order that is invoiced electronically. */
  invoice?: DocumentoElectronico;
  /**
   * With 'FV-1' here and 'SETP-9' as `invoice.numero` the line reads 'FV-1 / SETP-9'. Without it
   * the whole line goes, electronic number included.
   */
  facturaNum?: string;
  /**
   * Shown as it comes; an empty string leaves the line out.
   */
  date?: string;
}

export function OrderCardHeader({ invoice, facturaNum, date }: OrderCardHeaderProps) {
  return (
    <header className={styles.header}>
      <h2 className={styles.title}>{invoice ? 'FACTURA ELECTRÓNICA' : 'FACTURA'}</h2>
      {facturaNum && (
        <p className={styles.number}>
          {facturaNum}
          {invoice && ` / ${invoice.numero}`}
        </p>
      )}
      <p>
        {invoice
          ? `Proveedor tecnológico: ${invoice.proveedorTecnologico || 'Alegra'}`
          : 'Detalle del pedido'}
      </p>
      {date && <p className={styles.date}>{date}</p>}
    </header>
  );
}
