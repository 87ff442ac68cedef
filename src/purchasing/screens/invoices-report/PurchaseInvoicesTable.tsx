/*
 * Draws the invoices as a table in which only the rows of the current window exist, with spacer
 * rows standing for the height before and after them. The invoices are first spread into a flat
 * list of rows, where the open invoice is followed by its timeline. The window hook then works on
 * that list, and a row renders either the invoice cells or the timeline track. The timeline hook
 * is called once here, so at most one invoice is open at a time.
 */
import type { ReactNode } from 'react';
import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import type { AdminUser } from '@/core/users/adminUsers';
import {
  type InvoiceActions,
  PurchaseInvoiceCells,
} from '@/purchasing/screens/invoices-report/PurchaseInvoiceCells';
import { PurchaseTimelineTrack } from '@/purchasing/screens/invoices-report/PurchaseTimelineTrack';
import type { PurchaseReportInvoice } from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import { usePurchaseTimeline } from '@/purchasing/screens/invoices-report/usePurchaseTimeline';
import styles from './PurchaseReport.module.css';

interface PurchaseInvoicesTableProps {
  invoices: PurchaseReportInvoice[];
  actions: InvoiceActions;
  adminUsers: AdminUser[];
  /** Stands in the heading of the dates. */
  dateControl: ReactNode;
}

/**
 * Must equal the number of headings below and of cells in an invoice row, since the timeline cell
 * and the spacers span this many.
 */
const COLUMNS = 10;

/** The open timeline is a row of its own, so that the window knows its height. Kept while the table scrolls. */
function useRows(invoices: PurchaseReportInvoice[], openInvoiceId: string | null) {
  'use memo';
  // With invoices A and B and B open, the result is A, B and B's timeline: three rows.
  return invoices.flatMap((invoice) =>
    (invoice.id === openInvoiceId ? [false, true] : [false]).map((isTimeline) => ({
      invoice,
      isTimeline,
    })),
  );
}

export function PurchaseInvoicesTable({
  invoices,
  actions,
  adminUsers,
  dateControl,
}: PurchaseInvoicesTableProps) {
  const timeline = usePurchaseTimeline(adminUsers);
  const { openInvoiceId } = timeline;
  const rows = useRows(invoices, openInvoiceId);
  // Counts rows, not invoices, so an open timeline adds one. The index given to a row is its place
  // in the full list: with first at 20, the fourth rendered row is 23. The key joins the row kind
  // and the id, because one invoice can own two rows.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    TABLE_ROW,
  );

  return (
    <div ref={listRef} className={`inv-table-wrap ${styles.frame}`}>
      <table className="inv-table">
        <thead>
          <tr>
            <th>No. Factura</th>
            <th>Proveedor</th>
            <th>NIT</th>
            <th>
              <div className={styles.dateHeading}>Fecha creación {dateControl}</div>
            </th>
            <th className="num">Total</th>
            <th>Estado</th>
            <th className="num">Egreso</th>
            <th>Pago</th>
            <th>Timeline</th>
            <th>Acciones</th>
          </tr>
        </thead>
        <tbody>
          <SpaceRow columns={COLUMNS} height={spaceBefore} />
          {rows.slice(first, end).map(({ invoice, isTimeline }, place) => (
            <tr key={`${isTimeline} ${invoice.id}`} ref={measureRow} data-index={first + place}>
              {isTimeline ? (
                <td className={styles.timelineCell} colSpan={COLUMNS}>
                  <PurchaseTimelineTrack
                    invoice={invoice}
                    timeline={timeline}
                    adminUsers={adminUsers}
                  />
                </td>
              ) : (
                <PurchaseInvoiceCells
                  invoice={invoice}
                  actions={actions}
                  isTimelineOpen={invoice.id === openInvoiceId}
                  onToggleTimeline={timeline.toggle}
                />
              )}
            </tr>
          ))}
          <SpaceRow columns={COLUMNS} height={spaceAfter} />
        </tbody>
      </table>
    </div>
  );
}
