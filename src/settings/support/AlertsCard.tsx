/*
 * Shows a short list of support notifications in a card, for either the help screen or the support
 * desk. The screen name picks a set of texts, a row limit and a source function; useSupportList
 * loads the rows from that source, and ListState decides whether they, a failure or the empty text
 * appear. Unread rows carry a button that marks them as read.
 */
import { Chip } from '@/settings/support/Chip';
import { ListState } from '@/settings/support/ListState';
import { SupportCard } from '@/settings/support/SupportCard';
import { alertsOf, deskAlertsOf } from '@/settings/support/supportLists';
import { formatSupportDateTime } from '@/settings/support/supportRules';
import { markSupportNotificationRead } from '@/settings/support/supportService';
import { notificationStyle } from '@/settings/support/supportVocabulary';
import { useSupportList } from '@/settings/support/useSupportList';
import styles from './Support.module.css';

/**
 * One entry for each place the card is used; its keys are the values that the screen prop accepts.
 * The source functions sit in this constant, so every render passes the same reference to
 * useSupportList.
 */
const SCREENS = {
  help: {
    source: alertsOf,
    limit: 8,
    title: 'Alertas de soporte',
    text: 'Confirmaciones, cambios de estado y avisos automáticos de tus tickets.',
    empty: 'Todavía no tienes alertas de soporte en esta sesión.',
    untitled: 'Actualización de soporte',
    notLoaded: 'No se pudieron cargar las notificaciones de soporte.',
    notMarked: 'No se pudo marcar la notificación como leída.',
  },
  desk: {
    source: deskAlertsOf,
    limit: 10,
    title: 'Alertas automáticas',
    text: 'Nuevos tickets, asignaciones, comentarios e incidencias conocidas publicadas por el equipo.',
    empty: 'Todavía no hay alertas de soporte para tu bandeja.',
    untitled: 'Alerta de soporte',
    notLoaded: 'No se pudieron cargar las alertas de soporte.',
    notMarked: 'No se pudo marcar la alerta como leída.',
  },
};

/** The user's newest notifications; at the desk also those of the team. */
export function AlertsCard({ screen, userId }: { screen: keyof typeof SCREENS; userId: string }) {
  // The two error texts go different ways: notLoaded to the loading hook, notMarked to the service
  // call behind each button.
  const { source, limit, title, text, empty, untitled, notLoaded, notMarked } = SCREENS[screen];
  const list = useSupportList(userId, source, notLoaded);
  // Takes the first rows in the order in which the list delivers them; nothing is sorted here.
  const alerts = list.rows.slice(0, limit);
  // Counts only the rows on show. With 12 unread alerts at the desk, the limit of 10 makes the
  // chip say "10 sin leer".
  const unread = alerts.filter(({ isRead }) => !isRead).length;

  return (
    <SupportCard
      title={title}
      text={text}
      aside={list.isLoading ? null : <Chip label={`${unread} sin leer`} />}
    >
      <ListState list={list} empty={empty}>
        <ul className={styles.alerts}>
          {alerts.map((alert) => (
            <li key={alert.id} className={styles.box}>
              <div className={styles.spread}>
                <Chip {...notificationStyle(alert.type)} />
                {alert.isRead ? null : (
                  <button
                    className="btn small"
                    type="button"
                    onClick={() => markSupportNotificationRead(alert.id, notMarked)}
                  >
                    Marcar leída
                  </button>
                )}
              </div>
              <strong>{alert.title || untitled}</strong>
              <small
                className={styles.note}
              >{`${alert.body || 'Sin detalle'} · ${formatSupportDateTime(alert.createdAt)}`}</small>
            </li>
          ))}
        </ul>
      </ListState>
    </SupportCard>
  );
}
