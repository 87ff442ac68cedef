import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Cliente } from '@/core/records/cliente';
import type { AdminUser } from '@/core/users/adminUsers';
import { cacheRoute, readCachedRoute } from '@/seller/day-route/dayRouteCache';
import {
  buildDayRouteRows,
  type VisitaRutaDia,
  withClientDetails,
} from '@/seller/day-route/dayRouteRows';
import {
  type RouteFindings,
  type RouteResolution,
  resolveDayRoute,
} from '@/seller/day-route/resolveDayRoute';
import { type CandidatoRuta, candidateKey } from '@/seller/day-route/sellerRouteCandidates';
import type { DatosRutaVendedor } from '@/seller/day-route/sellerRouteData';
import { identifyRouteSeller } from '@/seller/day-route/sellerRouteQueries';

// The App calls this hook on every render and for every role: nothing heavy may be imported here.

export interface SellerDayRouteInput {
  /** The session belongs to a seller. */
  habilitado: boolean;
  usuarioId: string;
  nombreSesion: string;
  /** `YYYY-MM-DD`. */
  fecha: string;
  usuarios: readonly AdminUser[];
  /** Until the users have arrived once. */
  cargandoUsuarios: boolean;
  clientes: readonly Cliente[];
}

interface DayRouteState {
  /** 'user::date'; '' while nobody's route is asked for. */
  requestKey: string;
  route: CandidatoRuta | null;
  pool: CandidatoRuta[];
  isLoading: boolean;
  /** The server has no route for this day. */
  isAbsent: boolean;
}

const NO_ROWS: VisitaRutaDia[] = [];

function startingState(requestKey: string, userId: string, date: string): DayRouteState {
  const route = requestKey ? readCachedRoute(userId, date) : null;
  return { requestKey, route, pool: [], isLoading: !!requestKey && !route, isAbsent: false };
}

/** The route in hand stays until it is certain that there is none; aliases and names come with the users. */
function withFindings(
  state: DayRouteState,
  found: RouteFindings,
  hasUsers: boolean,
): DayRouteState {
  const isAbsent = !found.route && found.isComplete && hasUsers;
  const route = found.route ?? (isAbsent ? null : state.route);
  const isLoading = !route && !(found.hasAnswered && hasUsers);
  return { ...state, route, pool: found.pool, isLoading, isAbsent };
}

function withLocalRoute(state: DayRouteState, route: CandidatoRuta): DayRouteState {
  const others = state.pool.filter((known) => candidateKey(known) !== candidateKey(route));
  return { ...state, route, pool: [route, ...others], isLoading: false, isAbsent: false };
}

function useRouteRows(route: CandidatoRuta | null, clientes: readonly Cliente[], date: string) {
  'use memo';
  return route ? buildDayRouteRows(route, clientes, date) : NO_ROWS;
}

/** The seller's route of the day: at once the one kept on the device, then the one that the cloud has. */
export function useSellerDayRoute(input: SellerDayRouteInput): DatosRutaVendedor {
  const { habilitado, nombreSesion, fecha, usuarios, cargandoUsuarios, clientes } = input;
  const userId = input.usuarioId.trim();
  const requestKey = habilitado && userId && fecha ? `${userId}::${fecha}` : '';
  const [kept, setState] = useState(() => startingState(requestKey, userId, fecha));
  const resolution = useRef<RouteResolution>(null);

  const state = kept.requestKey === requestKey ? kept : startingState(requestKey, userId, fecha);
  if (state !== kept) setState(state);
  const { route, pool, isLoading, isAbsent } = state;

  // Any colleague's change renews the list of users; only other ids or names of this seller are worth a new search.
  const seller = identifyRouteSeller(userId, nombreSesion, requestKey ? usuarios : []);
  const sellerText = JSON.stringify(seller);
  const resolve = useEffectEvent((onFindings: (found: RouteFindings) => void) =>
    resolveDayRoute(seller, fecha, onFindings),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: `sellerText` stands for the seller that `resolve` reads.
  useEffect(() => {
    if (!requestKey) return;
    const started = resolve((found) =>
      setState((last) =>
        last.requestKey === requestKey ? withFindings(last, found, !cargandoUsuarios) : last,
      ),
    );
    resolution.current = started;
    return started.stop;
  }, [requestKey, sellerText, cargandoUsuarios]);

  useEffect(() => {
    if (route || isAbsent) cacheRoute(userId, fecha, route && withClientDetails(route, clientes));
  }, [route, isAbsent, userId, fecha, clientes]);

  const actualizarRutaLocal = (changed: CandidatoRuta) => {
    if (!requestKey) return;
    resolution.current?.noteLocalChange(changed);
    setState((last) => (last.requestKey === requestKey ? withLocalRoute(last, changed) : last));
  };

  return {
    rutaMostrada: useRouteRows(route, clientes, fecha),
    rutaActiva: route,
    historialRutas: pool,
    cargandoRuta: isLoading,
    claveSolicitudActual: requestKey,
    actualizarRutaLocal,
  };
}
