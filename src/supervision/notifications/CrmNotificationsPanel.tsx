/*
 * Shows the CRM notifications in a dialog panel, with a filter for the unread ones and buttons to
 * mark or delete. The list, the unread count and the operations come from the notifications
 * context, and the panel itself keeps only the chosen filter and the busy state of marking all. It
 * changes no row by itself: a mark or a deletion shows once the live list brings it back.
 */
import { Bell, X } from 'lucide-react';
import { useId, useState } from 'react';
import { createPortal } from 'react-dom';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { TabMenu } from '@/controls/TabMenu';
import { useAction } from '@/controls/useAction';
import { useDialogFocus } from '@/controls/useDialogFocus';
import { useMinuteClock } from '@/controls/useMinuteClock';
import type { CrmNotificacion } from '@/supervision/notifications/crmNotificationRecord';
import { NotificationCard } from '@/supervision/notifications/NotificationCard';
import { useCrmNotifications } from '@/supervision/notifications/useCrmNotifications';
import styles from './CrmNotificationsPanel.module.css';

export interface CrmNotificationsPanelProps {
  onClose(): void;
  /** After the notification was marked read. */
  onNotificationClick?(notification: CrmNotificacion): void;
}

/** The list shows what is stored, so a change that failed needs no alert. */
const logFailure = (error: unknown) => console.warn('[crm_notificaciones]', error);

export function CrmNotificationsPanel({
  onClose,
  onNotificationClick,
}: CrmNotificationsPanelProps) {
  // While `loading` holds, the provider hands out an empty list, so the placeholder and the cards
  // don't appear together, and the empty message waits until loading ends.
  const {
    notificaciones,
    noLeidasCount,
    loading,
    marcarComoLeida,
    marcarTodasComoLeidas,
    eliminarNotificacion,
  } = useCrmNotifications();
  const [filter, setFilter] = useState<'TODAS' | 'NO_LEIDAS'>('TODAS');
  // Disables the button while all are being marked, so that a second press can't start the same
  // run again.
  const markingAll = useAction();
  // One clock for the whole list, so that all cards reckon from the same moment.
  const now = useMinuteClock();
  const panel = useDialogFocus<HTMLDivElement>();
  const titleId = useId();
  // Narrows only the cards. With 5 notifications of which 2 are unread, NO_LEIDAS lists 2, while
  // the tabs still read 2 and 5. Under that filter a card leaves the list as soon as it arrives as
  // read.
  const listed = filter === 'TODAS' ? notificaciones : notificaciones.filter(({ read }) => !read);

  // One that is already read causes no new write, but the host's callback runs in both cases.
  const open = (notification: CrmNotificacion) => {
    if (!notification.read) marcarComoLeida(notification.id);
    onNotificationClick?.(notification);
  };

  // Drawn into the body so that no ancestor's clipping or stacking confines the panel; React's
  // context and events still follow the component tree.
  return createPortal(
    <div ref={panel} className={styles.panel} role="dialog" aria-labelledby={titleId} tabIndex={-1}>
      <header className={styles.head}>
        <Bell size={20} aria-hidden="true" />
        <h2 id={titleId}>Notificaciones CRM</h2>
        {noLeidasCount > 0 && <span className={styles.unreadCount}>{noLeidasCount}</span>}
        <button className="icon-btn" type="button" aria-label="Cerrar" onClick={() => onClose()}>
          <X aria-hidden="true" />
        </button>
      </header>
      <div className={styles.tools}>
        <TabMenu
          label="Filtro de notificaciones"
          tabs={[
            { id: 'NO_LEIDAS', label: `Solo no leídas (${noLeidasCount})` },
            { id: 'TODAS', label: `Todas (${notificaciones.length})` },
          ]}
          active={filter}
          onSelect={(chosen) => setFilter(chosen)}
        />
        {noLeidasCount > 0 && (
          <button
            className="btn small secondary whole"
            type="button"
            disabled={markingAll.isBusy}
            onClick={() => markingAll.run(marcarTodasComoLeidas, logFailure)}
          >
            Marcar todas como leídas
          </button>
        )}
      </div>
      <div className={styles.list}>
        {loading && <LoadingRows label="Cargando notificaciones..." />}
        {!loading && listed.length === 0 && (
          <EmptyState
            list={null}
            icon={<Bell aria-hidden="true" />}
            message={
              filter === 'TODAS' ? 'No hay notificaciones' : '¡No hay notificaciones pendientes!'
            }
          />
        )}
        {listed.map((notification) => (
          <NotificationCard
            key={notification.id}
            notification={notification}
            now={now}
            onOpen={() => open(notification)}
            onMarkRead={() => marcarComoLeida(notification.id)}
            onDelete={() => eliminarNotificacion(notification.id)}
          />
        ))}
      </div>
    </div>,
    document.body,
  );
}
