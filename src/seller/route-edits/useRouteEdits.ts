/*
 * Adds and removes clients on the route of the selected day and passes on the pending-visits
 * functions. Both handlers trim the code, enter a per-client lock, and hand the change module a
 * day object through which it reads and updates the shown route. Refs carry the newest context and
 * route across the awaits, since a change can outlast the render that started it.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { useLatestRef } from '@/controls/useLatestRef';
import { confirmAction, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import {
  addRouteClient,
  type RouteChangeResult,
  type RouteDay,
  removeRouteClient,
  tellFailedAddition,
  tellFailedRemoval,
} from '@/seller/route-edits/todayRouteChanges';
import { type PendingVisitsApi, usePendingVisits } from '@/seller/route-edits/usePendingVisits';

export interface RemovalOptions {
  /** Nothing is shown, and a failure rejects. */
  silent?: boolean;
  skipConfirmation?: boolean;
}

/** Changes of today's route; each shows its own result. */
export interface RouteEditsApi extends PendingVisitsApi {
  handleAddClientToTodayRoute(clientCode: string): Promise<void>;
  handleRemoveClientFromTodayRoute(clientCode: string, options?: RemovalOptions): Promise<void>;
  /** Clients whose adding or removing is under way. */
  routeClientPendingIds: string[];
}

export interface RouteEditsContext {
  input: SellerControllerInput;
  selectedClientId: string;
  setSelectedClientId(clientId: string): void;
}

const REMOVAL_QUESTION =
  '¿Seguro desea quitar este cliente de la ruta de hoy?\n\nEl cliente quedará libre y ya no aparecerá en la ruta asignada del día.';

/**
 * The result carries either a success or a warning text, and the presence of the success key
 * decides which alert appears.
 */
function tell(result: RouteChangeResult): void {
  if ('success' in result) showSuccessAlert(result.success);
  else showWarningAlert(result.warning);
}

export function useRouteEdits(context: RouteEditsContext): RouteEditsApi {
  const { vendorActiveRoute } = context.input;
  const contextRef = useLatestRef(context);
  // This ref is written from two sides: after a commit that brings a new route, and directly by
  // showRoute. The direct write lets the next change build on the new route before React has
  // rendered it.
  const routeRef = useRef(vendorActiveRoute);
  useLayoutEffect(() => {
    routeRef.current = vendorActiveRoute;
  }, [vendorActiveRoute]);
  // A ref rather than state, because two clicks within one render would both see the same old
  // state. The state below is a copy for display, made as a new array so that React notices the
  // change.
  const busyRef = useRef(new Set<string>());
  const [routeClientPendingIds, setPendingIds] = useState<string[]>([]);

  // User, date, clients and history are fixed when the change starts, while shownRoute answers
  // with the route at the time of the call.
  const today = (): RouteDay => {
    const { input } = contextRef.current;
    return {
      userId: input.session.user,
      date: input.selectedDate,
      clientes: input.clientes,
      history: input.vendorRouteHistory,
      shownRoute: () => routeRef.current,
      showRoute: (route) => {
        // If the seller has switched days meanwhile, the changed route belongs to the old date and
        // must not replace the one on screen.
        if (contextRef.current.input.selectedDate !== input.selectedDate) return;
        routeRef.current = route;
        input.actualizarRutaLocal(route);
      },
    };
  };

  /** One change of a client at a time. */
  const whileBusy = async (code: string, change: () => Promise<void>) => {
    const busy = busyRef.current;
    // A second call for the same client ends quietly, while other clients can proceed in parallel.
    if (busy.has(code)) return;
    setPendingIds([...busy.add(code)]);
    // The lock is released on failure too, and the rejection still reaches the handler's catch.
    await change().finally(() => {
      busy.delete(code);
      setPendingIds([...busy]);
    });
  };

  const add = async (code: string) => {
    const result = await addRouteClient(code, today());
    if ('success' in result) contextRef.current.setSelectedClientId(result.clientCode);
    tell(result);
  };

  const remove = async (code: string, silent: boolean) => {
    const result = await removeRouteClient(code, today(), silent);
    const { selectedClientId, setSelectedClientId } = contextRef.current;
    // The selection is read after the removal, so a client picked in the meantime stays selected.
    if ('success' in result && selectedClientId === code) setSelectedClientId('');
    if (!silent) tell(result);
  };

  return {
    ...usePendingVisits(context.input),
    routeClientPendingIds,
    handleAddClientToTodayRoute: async (clientCode) => {
      const code = toTrimmedText(clientCode);
      if (code) await whileBusy(code, () => add(code)).catch(tellFailedAddition);
    },
    handleRemoveClientFromTodayRoute: async (clientCode, options) => {
      const code = toTrimmedText(clientCode);
      if (!code) return;
      const silent = options?.silent === true;
      const removal = () =>
        whileBusy(code, () => remove(code, silent)).catch((error) => {
          tellFailedRemoval(error, silent);
          // A loud failure ends here once told, but a silent one is thrown on to the caller.
          if (silent) throw error;
        });
      // Only the path without the question is awaited. With the question, the returned promise
      // does not wait for the removal, so a caller that depends on the outcome has to pass
      // skipConfirmation.
      if (options?.skipConfirmation) await removal();
      else confirmAction(REMOVAL_QUESTION, removal);
    },
  };
}
