/*
 * Shows, in a modal, a table of the purchase invoices in which one product occurs. The rows come
 * from listProductPurchases, which filters the given invoices by SKU and adds up their lines, so
 * this component only formats quantities, costs, dates and states. It holds no state of its own:
 * viewing, editing and closing are handed back to the caller through callbacks, with the whole
 * invoice as argument.
 */
import { Eye, Pencil } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { Modal } from '@/controls/Modal';
import { toLocalNoon } from '@/core/calendar/calendarDates';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import { formatCount } from '@/core/formatting/numberFormats';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import { listProductPurchases } from '@/products/catalogue/productPurchases';

/**
 * The caller passes invoices unfiltered, since the choice by SKU happens during rendering. canEdit
 * does not hide the edit button; it disables it and changes its tooltip.
 */
interface ProductPurchasesProps {
  product: Producto;
  invoices: FacturaCompra[];
  canEdit: boolean;
  onView(invoice: FacturaCompra): void;
  onEdit(invoice: FacturaCompra): void;
  onClose(): void;
}

/**
 * Maps an invoice state to the CSS class of its pill. A state without an entry here, an empty one
 * included, gets 'waiting' where the pill is drawn.
 */
const STATE_LOOKS: Readonly<Record<string, string>> = { PAGADO: 'ok', ANULADO: 'no' };

/**
 * Turns the stored date into a readable day. Text with a "T" carries a time and is parsed as it
 * stands. A bare day such as "2026-03-01" goes through toLocalNoon, because new Date would read it
 * as midnight UTC, which is still the evening before in zones west of Greenwich. If formatDay
 * returns nothing, the stored text itself is shown.
 */
function formatInvoiceDay(value: string): string {
  const text = toTrimmedText(value);
  if (!text) return 'Sin fecha';
  const date = text.includes('T') ? new Date(text) : toLocalNoon(text);
  return formatDay(date) || text;
}

/** The purchase invoices that brought the product in. */
export function ProductPurchases(props: ProductPurchasesProps) {
  const { product, invoices, canEdit, onView, onEdit, onClose } = props;
  // Worked out again on each render, so a changed invoice list shows at once. An invoice yields at
  // most one entry however many of its lines hold the product, which lets invoice.id serve as the
  // row key.
  const purchases = listProductPurchases(product.sku, invoices);
  // The separator belongs to the optional part, so a product without a presentation leaves no
  // stray bullet in the subtitle.
  const presentation = product.presentacion ? ` • ${product.presentacion}` : '';
  return (
    <Modal
      open
      maxWidth="1080px"
      title="Facturas de ingreso del producto"
      subtitle={`${product.nombre}${presentation} · SKU ${product.sku}`}
      onClose={onClose}
    >
      {purchases.length === 0 ? (
        <EmptyState
          list="purchases"
          message="No se encontraron facturas de ingreso para este producto."
        />
      ) : (
        <div className="table-frame">
          <table className="record-table">
            <thead>
              <tr>
                <th scope="col">Factura</th>
                <th scope="col">Fecha</th>
                <th scope="col">Proveedor</th>
                <th scope="col" className="num">
                  Cantidad
                </th>
                <th scope="col" className="num">
                  Costo unitario
                </th>
                <th scope="col" className="num">
                  Total ingreso
                </th>
                <th scope="col">Estado</th>
                <th scope="col">Acciones</th>
              </tr>
            </thead>
            <tbody>
              {purchases.map(({ invoice, quantity, unitCost, total }) => (
                <tr key={invoice.id}>
                  <td className="cell-name">
                    <b>{invoice.numeroFactura || 'S/N'}</b>
                  </td>
                  <td data-label="Fecha">{formatInvoiceDay(invoice.fechaCreacion)}</td>
                  <td data-label="Proveedor">{invoice.proveedor || 'Sin proveedor'}</td>
                  <td data-label="Cantidad" className="num">
                    {formatCount(quantity)}
                  </td>
                  <td data-label="Costo unitario" className="num">
                    {formatCOP(unitCost)}
                  </td>
                  <td className="cell-amount">{formatCOP(total)}</td>
                  <td className="cell-state">
                    <span className={`pill ${STATE_LOOKS[invoice.estado] ?? 'waiting'}`}>
                      {invoice.estado || 'PENDIENTE'}
                    </span>
                  </td>
                  <td className="cell-actions">
                    <button
                      className="icon-btn"
                      type="button"
                      title="Ver factura"
                      aria-label="Ver factura"
                      onClick={() => onView(invoice)}
                    >
                      <Eye aria-hidden="true" />
                    </button>
                    <button
                      className="icon-btn"
                      type="button"
                      title={canEdit ? 'Editar factura' : 'Sin permiso para editar'}
                      aria-label="Editar factura"
                      disabled={!canEdit}
                      onClick={() => onEdit(invoice)}
                    >
                      <Pencil aria-hidden="true" />
                    </button>
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      )}
    </Modal>
  );
}
