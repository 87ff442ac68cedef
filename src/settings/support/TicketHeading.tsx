/*
 * Draws the heading of a ticket from inline elements only, besides the chips passed in, so it can
 * also sit inside a button or a link. A ticket without a subject gets a substitute text.
 */
import type { ReactNode } from 'react';
import { Chip } from '@/settings/support/Chip';
import type { SoporteTicket } from '@/settings/support/supportRecords';
import { ticketShortCode } from '@/settings/support/supportRules';
import { ticketStatusStyle } from '@/settings/support/supportVocabulary';
import styles from './Support.module.css';

/** Code, subject and status of a ticket; `children` are further chips. */
export function TicketHeading({
  ticket,
  children,
}: {
  ticket: SoporteTicket;
  /**
   * Placed after the status chip, in the same line.
   */
  children: ReactNode;
}) {
  return (
    <span className="layout-stack-sm">
      <small className={styles.note}>{`#${ticketShortCode(ticket.id)}`}</small>
      <strong>{ticket.subject || 'Sin asunto'}</strong>
      <span className={styles.line}>
        <Chip {...ticketStatusStyle(ticket.status)} />
        {children}
      </span>
    </span>
  );
}
