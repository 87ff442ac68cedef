/*
 * Renders the ten cells of one invoice as a bare fragment, so the caller supplies the table row
 * around them. The invoice and the callbacks come in as props, and the component holds no state of
 * its own. Permissions together with the invoice's state decide whether the pay button appears and
 * whether edit and delete are enabled. A click hands the whole invoice to the matching callback,
 * and the open or closed timeline is decided by the caller.
 */
import { DollarSign, Eye, Pencil, Trash2 } from 'lucide-react';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import { usePermissions } from '@/core/permissions/usePermissions';
import { isGoodsReceived, readPaidAmount } from '@/core/records/purchaseRecords';
import {
  isPayable,
  type PurchaseReportInvoice,
} from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import styles from './PurchaseReport.module.css';

export type InvoiceActions = Record<
  'view' | 'edit' | 'remove' | 'pay',
  (invoice: PurchaseReportInvoice) => void
>;

interface PurchaseInvoiceCellsProps {
  invoice: PurchaseReportInvoice;
  actions: InvoiceActions;
  isTimelineOpen: boolean;
  onToggleTimeline(invoice: PurchaseReportInvoice): void;
}

/**
 * Keyed by the upper-case state. A state that is not listed gets no extra class, so its pill still
 * shows the text in the plain look.
 */
const STATE_LOOKS = new Map([
  ['PAGADO', 'ok'],
  ['PARCIAL', 'moving'],
  ['PENDIENTE', 'waiting'],
  ['ANULADO', 'no'],
]);

export function PurchaseInvoiceCells(props: PurchaseInvoiceCellsProps) {
  const { invoice, actions, isTimelineOpen } = props;
  const { has } = usePermissions();
  const state = invoice.estado.toUpperCase();
  // Someone who may receive goods but not edit still gets the edit button, until the goods are in.
  // After that this is false and the button is disabled for them.
  const mayReceive = has('compras:recibir_mercancia') && !isGoodsReceived(invoice);
  // Either a title or false. The edit permission wins over receiving; false disables the button
  // and brings up the title about the missing permission.
  const editTitle = has('compras:editar') ? 'Editar Factura' : mayReceive && 'Recibir mercancía';
  const mayDelete = has('compras:eliminar');
  return (
    <>
      <td>
        <b>{invoice.numeroFactura}</b>
      </td>
      <td className={styles.supplier}>{invoice.proveedor}</td>
      <td>{invoice.identificacionProveedor || '—'}</td>
      <td>{formatDay(invoice.fechaCreacion.slice(0, 10), 'paddedNamed') || '-'}</td>
      <td className="num">
        <b>{formatCOP(invoice.total)}</b>
      </td>
      <td>
        <span className={`pill ${STATE_LOOKS.get(state) ?? ''}`}>{state}</span>
      </td>
      <td className="num">{formatCOP(readPaidAmount(invoice))}</td>
      <td>
        {has('compras:pagar') && isPayable(invoice) && (
          <button
            className="btn small reach"
            type="button"
            title="Registrar pago a proveedor"
            onClick={() => actions.pay(invoice)}
          >
            <DollarSign aria-hidden="true" />
          </button>
        )}
      </td>
      <td>
        <button
          className="btn small reach"
          type="button"
          title="Ver línea de tiempo"
          aria-expanded={isTimelineOpen}
          onClick={() => props.onToggleTimeline(invoice)}
        >
          {isTimelineOpen ? 'Ocultar' : 'Ver'}
        </button>
      </td>
      <td>
        <button
          className="icon-btn"
          type="button"
          title="Ver Detalle"
          onClick={() => actions.view(invoice)}
        >
          <Eye aria-hidden="true" />
        </button>
        <button
          className="icon-btn"
          type="button"
          title={editTitle || 'Sin permiso para editar'}
          disabled={!editTitle}
          onClick={() => actions.edit(invoice)}
        >
          <Pencil aria-hidden="true" />
        </button>
        <button
          className="icon-btn danger"
          type="button"
          title={mayDelete ? 'Eliminar Factura' : 'Sin permiso para eliminar'}
          disabled={!mayDelete}
          onClick={() => actions.remove(invoice)}
        >
          <Trash2 aria-hidden="true" />
        </button>
      </td>
    </>
  );
}
