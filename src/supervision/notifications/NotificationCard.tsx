/*
 * Renders one notification as a card whose large button opens it and whose small buttons mark it
 * as read or delete it. The card keeps no state: the record and the current time come in as props,
 * and each click goes back to the parent through a callback. Once the parent passes a record with
 * read set, the unread marker and the mark-as-read button are gone.
 */
import { Bell, CalendarClock, Check, ClipboardList, Gem, MessageSquare, X } from 'lucide-react';
import { formatRelativeTime } from '@/core/formatting/relativeTime';
import { readTimestampDate } from '@/core/time/timestamps';
import type { CrmNotificacion } from '@/supervision/notifications/crmNotificationRecord';
import styles from './CrmNotificationsPanel.module.css';

export interface NotificationCardProps {
  notification: CrmNotificacion;
  now: Date;
  onOpen(): void;
  onMarkRead(): void;
  onDelete(): void;
}

/**
 * The elements are created once and shared by the cards. A tipo without an entry here gets the
 * grey bell.
 */
const KIND_ICONS = new Map([
  ['TAREA', <ClipboardList key="icon" color="#7c3aed" />],
  ['COMENTARIO', <MessageSquare key="icon" color="#2563eb" />],
  ['OPORTUNIDAD', <Gem key="icon" color="#7c3aed" />],
  ['ACTIVIDAD', <CalendarClock key="icon" color="#059669" />],
]);

export function NotificationCard({
  notification,
  now,
  onOpen,
  onMarkRead,
  onDelete,
}: NotificationCardProps) {
  const { tipo, titulo, mensaje, prioridad, read } = notification;
  // When this gives no date, the card says "Ahora" instead of a relative time.
  const createdAt = readTimestampDate(notification.createdAt);
  return (
    <article className={styles.card} data-unread={read ? undefined : (tipo ?? '')}>
      <button className={styles.opener} type="button" onClick={onOpen}>
        <span className={styles.tile} aria-hidden="true">
          {KIND_ICONS.get(tipo) ?? <Bell color="#4b5563" />}
        </span>
        <strong>
          {titulo}
          <span className={styles.dot} data-priority={prioridad} title={prioridad} />
        </strong>
        <span>{mensaje}</span>
        <small>
          {createdAt ? formatRelativeTime(createdAt, now) : 'Ahora'} •{' '}
          <span className={`badge ${styles.kind}`}>{tipo}</span>
        </small>
      </button>
      <div className={styles.actions}>
        {!read && (
          <button className="icon-btn" type="button" title="Marcar como leída" onClick={onMarkRead}>
            <Check aria-hidden="true" />
          </button>
        )}
        <button className="icon-btn" type="button" title="Eliminar" onClick={onDelete}>
          <X aria-hidden="true" />
        </button>
      </div>
    </article>
  );
}
