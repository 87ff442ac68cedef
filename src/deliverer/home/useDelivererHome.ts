/*
 * Holds the state of the deliverer's home: the running route, the assigned manifests, the
 * incentives and what is open on the screen. A load fills the state, a watcher on the active
 * manifest triggers further loads, and recorded results and reordering change the held route
 * directly. Stops, pay and progress aren't stored but derived from the route, the app's orders and
 * the clients. A turn counter keeps a slow load from overwriting what came after it.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { formatMoment } from '@/core/formatting/dateFormats';
import { showErrorAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Cliente } from '@/core/records/cliente';
import type { Incentivo } from '@/core/records/incentivo';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { resolveUserDisplayName } from '@/core/users/userNames';
import type { EntregadorProps } from '@/deliverer/Entregador';
import {
  type ActiveRoute,
  loadedRoute,
  routeStops,
  withResult,
  withStopOrder,
} from '@/deliverer/home/activeRoute';
import { buildClientIndex } from '@/deliverer/home/clientDeliveryInfo';
import type { DelivererHome, DelivererTab, DelivererView } from '@/deliverer/home/delivererHome';
import {
  LOAD_FAILURE,
  readDelivererPanel,
  trackDeparture,
  watchManifest,
} from '@/deliverer/home/delivererPanel';
import { type ParadaEntrega, splitStops, stateOf } from '@/deliverer/home/deliveryStop';
import { withEarnedPay } from '@/deliverer/home/manifestFigures';

/** Each order once while the home is open. The permission may arrive after the route. */
function useDepartureTracking(
  stops: readonly ParadaEntrega[],
  manifestId: string | undefined,
  userId: string,
  canRegister: boolean,
) {
  const tracked = useRef(new Set<string>());
  useEffect(() => {
    // Nothing is marked as tracked before the permission is there, so the stops are still logged
    // when it arrives and the effect runs again.
    if (!manifestId || !canRegister) return;
    for (const stop of stops) {
      // With the manifest in the key, an order that goes out again on another run is logged again.
      const trip = `${manifestId}/${stop.id}`;
      if (stateOf(stop) !== 'EN RUTA' || tracked.current.has(trip)) continue;
      // Marked before the call, so the next change of the stops, such as a reload, doesn't log the
      // same departure twice.
      tracked.current.add(trip);
      trackDeparture(stop, manifestId, userId);
    }
  }, [stops, manifestId, userId, canRegister]);
}

/** The stops in a hook of their own, so that they are worked out only when one of the three changes. */
function useStops(route: ActiveRoute | null, { allPedidos, clientes }: EntregadorProps) {
  'use memo';
  const clientIndex = buildClientIndex(clientes);
  const stops = route ? routeStops(route, allPedidos, clientIndex) : [];
  // Needs the finished stops, since the pay depends on what was collected at them.
  const activeManifest = route && withEarnedPay(route.manifest, stops);
  return { clientIndex, activeManifest, stops, ...splitStops(stops) };
}

export function useDelivererHome(props: EntregadorProps): DelivererHome {
  const { session, obtenerPedidoPorIdLocal, adminUsers } = props;
  const userId = session.user;
  const canRegister = usePermissions().has('entregas:registrar');
  const [view, setView] = useState<DelivererView>('MANIFIESTO_VIEW');
  const [tab, setTab] = useState<DelivererTab>('INICIO');
  const [route, setRoute] = useState<ActiveRoute | null>(null);
  const [assignedManifests, setAssigned] = useState<ManifiestoEntrega[]>([]);
  const [activeIncentives, setIncentives] = useState<Incentivo[]>([]);
  const [lastLoadTime, setLastLoadTime] = useState('');
  const [loadState, setLoadState] = useState<DelivererHome['loadState']>('loading');
  const [selectedClientId, setSelectedClientId] = useState<string | null>(null);
  const [mapClient, setMapClient] = useState<Cliente | null>(null);
  /** Counts the loads: an answer that another load or the close of the day has overtaken is dropped. */
  const turn = useRef(0);

  // Reads the panel and replaces the state in one go. It doesn't reject when the read fails,
  // because the `catch` turns the error into an undefined `panel`.
  const loadDelivererPanel = async () => {
    turn.current += 1;
    const ownTurn = turn.current;
    const panel = await readDelivererPanel(userId, obtenerPedidoPorIdLocal).catch((error) => {
      console.error('[Entregador]', error);
    });
    // Stands before the failure branch too, so an overtaken load that fails raises no alert.
    if (ownTurn !== turn.current) return;
    if (!panel) {
      // A failed reload leaves the data of an earlier load on the screen; only a home that has
      // never loaded turns to 'failed'.
      setLoadState((state) => (state === 'loaded' ? state : 'failed'));
      showErrorAlert(LOAD_FAILURE);
      return;
    }
    const { active, assigned, incentives } = panel;
    // The updater form sees results recorded while the load was running, so `loadedRoute` can keep
    // them. Without an active manifest the route becomes null.
    setRoute((before) => active && loadedRoute(active, before));
    // Leaves the start tab only, so a reload in the background doesn't pull the deliverer out of
    // another tab.
    if (active) setTab((shown) => (shown === 'INICIO' ? 'ENTREGA' : shown));
    setAssigned(assigned);
    // Null means that no list is stored; the incentives shown before then stay.
    if (incentives) setIncentives(incentives);
    setLastLoadTime(formatMoment(new Date(), 'clock'));
    setLoadState('loaded');
  };

  const manifestId = route?.manifest.id;
  // An effect event sees the current props and user without being a dependency, so the effects
  // below don't run again at each render.
  const reload = useEffectEvent(() => void loadDelivererPanel());
  useEffect(() => reload(), []);
  // Depends on the id alone: a reload of the same run keeps its listener. The function from
  // `watchManifest` is the cleanup, which also cancels a waiting reload.
  useEffect(
    () => (manifestId ? watchManifest(manifestId, () => reload()) : undefined),
    [manifestId],
  );

  const queue = useStops(route, props);
  useDepartureTracking(queue.stops, manifestId, userId, canRegister);

  return {
    ...queue,
    userId,
    delivererName:
      route?.manifest.entregadorNombre ||
      assignedManifests[0]?.entregadorNombre ||
      resolveUserDisplayName(adminUsers, userId, userId),
    canRegister,
    view,
    setView,
    tab,
    openTab(next) {
      setView('MANIFIESTO_VIEW');
      setTab(next);
    },
    // The new order lasts until the next load, which brings back that of the manifest.
    reorderStops: (stops) => setRoute((held) => held && withStopOrder(held, stops)),
    // Changes the held route only and writes nothing to the server. Without a route it does
    // nothing.
    recordResult: (stop, result) => setRoute((held) => held && withResult(held, stop, result)),
    assignedManifests,
    activeIncentives,
    lastLoadTime,
    loadState,
    selectedClientId,
    setSelectedClientId,
    mapClient,
    setMapClient,
    loadDelivererPanel,
    // The results recorded on this phone go with the route.
    dropActiveManifest() {
      turn.current += 1;
      setRoute(null);
    },
  };
}
