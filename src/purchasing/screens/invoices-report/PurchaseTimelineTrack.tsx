/*
 * Draws the steps of the open invoice as a sideways track of cards, in the order the timeline
 * gives them. It reads nothing itself: steps and loading state come from the timeline hook through
 * the table, and the users serve to name who did a step.
 */
import { formatDay, formatMoment } from '@/core/formatting/dateFormats';
import type { AdminUser } from '@/core/users/adminUsers';
import type { PurchaseReportInvoice } from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import { stepUserLine } from '@/purchasing/screens/invoices-report/purchaseTimeline';
import type { PurchaseTimeline } from '@/purchasing/screens/invoices-report/usePurchaseTimeline';
import styles from './PurchaseTimelineTrack.module.css';

interface PurchaseTimelineTrackProps {
  invoice: PurchaseReportInvoice;
  timeline: PurchaseTimeline;
  adminUsers: AdminUser[];
}

/**
 * Looked up by the tone of a step, which also picks the badge's class.
 */
const TAGS = { success: 'Creación', info: 'Edición', neutral: 'Registro' };

export function PurchaseTimelineTrack({
  invoice,
  timeline,
  adminUsers,
}: PurchaseTimelineTrackProps) {
  // A step whose date or time formats to empty text shows dashes instead. The loading note stands
  // below the list, so steps already known are visible while the payments are being read.
  return (
    <section className={styles.timeline}>
      <h3>
        Factura {invoice.numeroFactura} · {invoice.proveedor}
      </h3>
      <p className="muted">Seguimiento de creación, edición, inventario, costeo y pagos</p>
      <ol className={`fades-sideways ${styles.track}`}>
        {timeline.steps.map((step) => (
          <li key={step.id}>
            <b>{formatDay(step.at, 'paddedNamed') || '--/--/--'}</b>
            <span className="muted">{formatMoment(step.at, 'clock').toLowerCase() || '--:--'}</span>
            <span className={styles.mark} aria-hidden="true">
              <i>✓</i>
            </span>
            <div className={styles.card}>
              <span className={`badge ${styles[step.tone] ?? ''}`}>{TAGS[step.tone]}</span>
              <strong>{step.title}</strong>
              <span className="cut">{stepUserLine(step, adminUsers)}</span>
              {step.detail && <span className="muted">{step.detail}</span>}
            </div>
          </li>
        ))}
      </ol>
      {timeline.loading && <p className="muted">Cargando movimientos...</p>}
    </section>
  );
}
