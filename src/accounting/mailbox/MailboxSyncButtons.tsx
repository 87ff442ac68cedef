/*
 * Draws one sync button for each of the two mailboxes, with running state and handlers taken from
 * `connections`. The buttons are disabled independently, so a run of one mailbox doesn't block the
 * other.
 */
import { Check, RefreshCw } from 'lucide-react';
import { MAILBOXES } from '@/accounting/mailbox/mailboxSync';
import type { MailboxConnections } from '@/accounting/mailbox/useMailboxConnections';
import styles from './BuzonErp.module.css';

export interface MailboxSyncButtonsProps {
  connections: MailboxConnections;
}

export function MailboxSyncButtons({ connections }: MailboxSyncButtonsProps) {
  const { erp, erpRunning, electronicRunning } = connections;
  const { address } = MAILBOXES.erp;
  // Authorization alone isn't enough: the watch must be active as well. While `erp` is missing
  // this is falsy, and the button offers to connect.
  const isWatched = erp?.authorized && erp.watchActive;
  // Applies just to an unwatched mailbox. A watched one keeps its own green even while it is
  // syncing.
  const unwatchedColor = erpRunning ? '#6EE7B7' : '#059669';
  // The first button calls the same handler whether it connects or syncs; title, colour and tick
  // are what differ.
  return (
    <>
      <button
        className={`btn small ${styles.sync}`}
        style={{ '--mailbox-color': isWatched ? '#16A34A' : unwatchedColor }}
        type="button"
        title={isWatched ? `Sincronizar ${address}` : `Conectar ${address} con el ERP`}
        disabled={erpRunning}
        onClick={connections.syncErpMailbox}
      >
        <RefreshCw className={erpRunning ? 'spin' : undefined} aria-hidden="true" />
        {MAILBOXES.erp.button}
        {isWatched ? <Check aria-hidden="true" /> : null}
      </button>
      <button
        className={`btn small ${styles.sync}`}
        style={{ '--mailbox-color': electronicRunning ? '#FDBA74' : '#FF6A00' }}
        type="button"
        disabled={electronicRunning}
        onClick={connections.syncElectronicInvoiceMailbox}
      >
        <RefreshCw className={electronicRunning ? 'spin' : undefined} aria-hidden="true" />
        {MAILBOXES.electronica.button}
      </button>
    </>
  );
}
