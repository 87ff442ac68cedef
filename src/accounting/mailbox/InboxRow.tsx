/*
 * Draws one document as a table row and offers the steps that its state and the user's rights both
 * allow. The row changes nothing itself: presses go to the shared inbox actions, whose busy and
 * opening ids come back to disable the buttons of the row concerned.
 */
import { findInvoiceFile } from '@/accounting/mailbox/inboxAttachments';
import { formatInboxDate, type InboxEntry } from '@/accounting/mailbox/inboxEntries';
import {
  INBOX_STATES,
  type InboxState,
  isInboxState,
  isSettledState,
  senderDisplayName,
} from '@/accounting/mailbox/inboxRecord';
import type { InboxActions, MailboxRights } from '@/accounting/mailbox/useInboxActions';
import { formatCOP } from '@/core/formatting/money';
import styles from './BuzonErp.module.css';

/**
 * Typed over the whole of InboxState, so a newly added state without a style is a type error here.
 */
const PILLS: Record<InboxState, string> = {
  PENDIENTE: 'pill waiting',
  REVISADA: 'pill ok',
  DESCARTADA: `pill ${styles.discarded}`,
};

export interface InboxRowProps {
  entry: InboxEntry;
  rights: MailboxRights;
  actions: InboxActions;
}

export function InboxRow({ entry, rights, actions }: InboxRowProps) {
  const { record, state, total } = entry;
  // Moving and deleting share this flag, while opening has its own, so a document that is being
  // opened can still be moved.
  const isBusy = actions.busyId === record.id;
  const isOpening = actions.openingId === record.id;
  // A click's `detail` is 1 for a single click and 2 for the second of a double one, so the first
  // passes and the second is dropped. A press by keyboard has 0 and passes too.
  const moveButton = (label: string, to: InboxState) => (
    <button
      className="btn small"
      type="button"
      disabled={isBusy}
      // The row leaves its tab at once, so the second click of a double one would meet the next document.
      onClick={({ detail }) => detail < 2 && actions.setInboxState(record, to)}
    >
      {label}
    </button>
  );

  // With the matching rights, a pending document offers Revisado and Descartar, a reviewed one
  // Descartar and Reabrir, and a discarded one Reabrir; Eliminar is added for states that count as
  // settled. A state outside the known ones is printed as it is, in a plain pill. A total of 0 or
  // less shows "Por leer" instead of an amount. The fallbacks use `||`, so an empty string is
  // replaced just like a missing value: a record with no supplier name shows the sender's display
  // name.
  return (
    <tr>
      <td className="cell-name">
        <b>{record.proveedorNombre || senderDisplayName(record.remitenteCorreo)}</b>
        <small>{`NIT ${record.proveedorNit || 'pendiente'}`}</small>
      </td>
      <td className="cell-state">
        {isInboxState(state) ? (
          <span className={PILLS[state]} style={{ '--pill-text': INBOX_STATES[state].color }}>
            {INBOX_STATES[state].label}
          </span>
        ) : (
          <span className="pill">{state}</span>
        )}
      </td>
      <td className={styles.mail}>
        {record.asuntoCorreo || 'Sin asunto de correo'}
        <small>{record.attachmentNames?.join(', ') || 'Sin adjuntos registrados'}</small>
      </td>
      <td className={styles.received} data-label="Recibida">
        {formatInboxDate(record.receivedAt || record.createdAt)}
      </td>
      <td className={`cell-amount ${styles.total}`}>
        {total > 0 ? formatCOP(total) : <span className="muted">Por leer</span>}
        <small>{`Factura ${record.numeroFactura || '-'}`}</small>
      </td>
      <td className={`cell-actions ${styles.actions}`}>
        {rights.mayOpen ? (
          <button
            className="btn small secondary"
            type="button"
            disabled={isOpening || !findInvoiceFile(record)}
            onClick={() => actions.openInboxAttachment(record)}
          >
            {isOpening ? 'Abriendo' : 'Ver'}
          </button>
        ) : null}
        {rights.mayReview && state === 'PENDIENTE' ? moveButton('Revisado', 'REVISADA') : null}
        {rights.mayDiscard && state !== 'DESCARTADA' ? moveButton('Descartar', 'DESCARTADA') : null}
        {rights.mayReview && state !== 'PENDIENTE' ? moveButton('Reabrir', 'PENDIENTE') : null}
        {rights.mayClean && isSettledState(state) ? (
          <button
            className={`btn small ${styles.delete}`}
            type="button"
            disabled={isBusy}
            onClick={() => actions.deleteInboxRecord(record)}
          >
            Eliminar
          </button>
        ) : null}
      </td>
    </tr>
  );
}
