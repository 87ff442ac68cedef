/*
 * Defines the context through which components share one notification list, its unread count and
 * the operations on it, with a hook to read it.
 */
import { createContext, useContext } from 'react';
import type { CrmNotificacion } from '@/supervision/notifications/crmNotificationRecord';

export interface CrmNotifications {
  /** Newest first. */
  notificaciones: CrmNotificacion[];
  noLeidasCount: number;
  loading: boolean;
  marcarComoLeida(id: string): void;
  marcarTodasComoLeidas(): Promise<void>;
  eliminarNotificacion(id: string): void;
}

/**
 * Async so that it also fits the operation that returns a promise; callers of the other two ignore
 * the result.
 */
const doNothing = async () => {};

export const CrmNotificationsContext = createContext<CrmNotifications>({
  notificaciones: [],
  noLeidasCount: 0,
  loading: false,
  marcarComoLeida: doNothing,
  marcarTodasComoLeidas: doNothing,
  eliminarNotificacion: doNothing,
});

/** Outside the provider: an empty list and operations that do nothing. */
export function useCrmNotifications(): CrmNotifications {
  return useContext(CrmNotificationsContext);
}
