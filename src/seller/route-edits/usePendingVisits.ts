/*
 * Loads a user's pending visits for the selected date and moves chosen ones onto that date's
 * route. The effect fills the list whenever user or date changes, and a move later takes the moved
 * clients out of it, so no second load is needed.
 */
import { useEffect, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { moveToDayRoute, readDayRoute } from '@/seller/route-edits/dayRouteWrites';
import {
  loadPendingRouteVisits,
  type PendingRouteVisit,
} from '@/seller/route-edits/pendingRouteVisits';

export interface PendingVisitsApi {
  pendingVisits: PendingRouteVisit[];
  isLoadingPending: boolean;
  /** Onto today's day route; shows its own result. */
  handleMoveToToday(items: PendingRouteVisit[]): Promise<void>;
}

export function usePendingVisits(input: SellerControllerInput): PendingVisitsApi {
  const { session, selectedDate: date, vendorActiveRoute, actualizarRutaLocal } = input;
  const userId = session.user;
  const [pendingVisits, setPendingVisits] = useState<PendingRouteVisit[]>([]);
  // Holds the user and date of the last finished load. Loading is derived by comparing it with the
  // current pair, so switching from "ana::2026-06-01" to "ana::2026-06-02" counts as loading in
  // that very render, without a flag to set. A failed load is logged and then also stored here,
  // which ends the loading state.
  const [loadedFor, setLoadedFor] = useState('');
  const { run } = useAction();

  useEffect(() => {
    if (!userId) return;
    // An answer that arrives after user or date changed is dropped, so a slow earlier load cannot
    // overwrite a later one.
    let isCurrent = true;
    loadPendingRouteVisits(userId, date)
      .then(
        (visits) => isCurrent && setPendingVisits(visits),
        (error) => console.error('Error fetching pending visits:', error),
      )
      .then(() => isCurrent && setLoadedFor(`${userId}::${date}`));
    return () => {
      isCurrent = false;
    };
  }, [userId, date]);

  const move = async (items: PendingRouteVisit[]) => {
    // The route is read anew for the move, and without one nothing is written.
    const route = await readDayRoute(userId, date);
    if (!route) return showErrorAlert('No hay ruta activa para hoy. Contacta al administrador.');
    const changed = await moveToDayRoute(route, items);
    if (vendorActiveRoute?._routeSource === 'legacy') actualizarRutaLocal(changed);
    const movedIds = items.map(({ cliente_id }) => cliente_id);
    // Matching goes by client, so a moved client's visits all leave the list.
    setPendingVisits((visits) => visits.filter(({ cliente_id }) => !movedIds.includes(cliente_id)));
    showSuccessAlert(`Se movieron ${items.length} clientes a hoy.`);
  };

  return {
    pendingVisits,
    isLoadingPending: !!userId && loadedFor !== `${userId}::${date}`,
    handleMoveToToday: async (items) => {
      if (items.length > 0) await run(() => move(items), 'Error al mover clientes');
    },
  };
}
