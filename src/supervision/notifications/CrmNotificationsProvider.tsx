/*
 * Subscribes to the notifications of the current user and shares them, with the operations on
 * them, through a context. Each list is held together with the user id it belongs to, and both the
 * visible rows and the loading state are derived from comparing that id with the current one.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { CrmNotificacion } from '@/supervision/notifications/crmNotificationRecord';
import {
  backfillTaskNotifications,
  deleteNotification,
  markAllNotificationsRead,
  markNotificationRead,
  subscribeNotifications,
} from '@/supervision/notifications/crmNotifications';
import {
  type CrmNotifications,
  CrmNotificationsContext,
} from '@/supervision/notifications/useCrmNotifications';

export interface CrmNotificationsProviderProps {
  currentUser: { id?: string } | null | undefined;
  children: ReactNode;
}

/** Milliseconds after which a list that hasn't come counts as empty. */
const LOADING_LIMIT = 8000;
const NONE: CrmNotificacion[] = [];

/** Keeps the signed-in user's notifications live for the screens inside. */
export function CrmNotificationsProvider({ currentUser, children }: CrmNotificationsProviderProps) {
  const userId = currentUser?.id ?? '';
  // After a change of user the ids differ at once, so the former user's rows are hidden before the
  // effect has even run.
  const [held, setHeld] = useState({ userId: '', list: NONE });

  useEffect(() => {
    if (!userId) return;
    // Only ends the loading state: the subscription goes on, and a list that comes later replaces
    // the empty one.
    const limit = setTimeout(() => setHeld({ userId, list: NONE }), LOADING_LIMIT);
    const stop = subscribeNotifications(userId, (list) => {
      clearTimeout(limit);
      setHeld({ userId, list });
    });
    void backfillTaskNotifications(userId);
    return () => {
      // Otherwise the timer of a former user could overwrite the new user's list.
      clearTimeout(limit);
      stop();
    };
  }, [userId]);

  const notificaciones = held.userId === userId ? held.list : NONE;
  const value: CrmNotifications = {
    notificaciones,
    noLeidasCount: notificaciones.filter(({ read }) => !read).length,
    loading: userId !== '' && held.userId !== userId,
    marcarComoLeida: markNotificationRead,
    async marcarTodasComoLeidas() {
      if (userId) await markAllNotificationsRead(userId);
    },
    eliminarNotificacion: deleteNotification,
  };
  return <CrmNotificationsContext value={value}>{children}</CrmNotificationsContext>;
}
