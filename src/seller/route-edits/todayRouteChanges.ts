/*
 * Adds a client to the seller's route of today or takes one off, and gives back what to tell the
 * seller. A planned route comes first: it changes on the screen at once and is written in the
 * background, so a refusal arrives later through a callback. Only without one is the older day
 * route read, written and then shown, each step awaited. An addition queues a cleanup that takes
 * the client off other routes once the write is stored; a removal drops cleanups that still wait
 * for that client.
 */
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import { toTrimmedText } from '@/core/text/trimmedText';
import { getActiveRouteForSeller } from '@/routes/services/activeSellerRoute';
import { toMatchKey } from '@/routes/services/orderFacts';
import { keepOptimizedRouteClients } from '@/routes/services/routeMaintenance';
import {
  type ClienteRuta,
  type RutaOptimizada,
  routeEntryId,
} from '@/routes/services/routeRecords';
import { outranks } from '@/routes/services/routeStanding';
import type { CandidatoRuta } from '@/seller/day-route/sellerRouteCandidates';
import { addToDayRoute, readDayRoute, shortenDayRoute } from '@/seller/route-edits/dayRouteWrites';
import {
  dropRouteCleanups,
  enqueueRouteCleanup,
  processRouteCleanupSync,
  routeCleanupQueue,
  type VendedorRouteCleanupSync,
} from '@/seller/route-edits/routeCleanupQueue';
import {
  listsClient,
  routeCodeOf,
  toDayRouteEntry,
  toPlannedEntry,
  withoutClient,
} from '@/seller/route-edits/routeClientEntries';

// A planned route changes on the device at once, and nobody waits for its write. One that the server refuses is taken
// back.

export interface RouteDay {
  userId: string;
  /** `YYYY-MM-DD`. */
  date: string;
  clientes: readonly Cliente[];
  history: readonly CandidatoRuta[];
  /** With every change made on this device, also those that aren't drawn yet. */
  shownRoute(): CandidatoRuta | null;
  /**
   * Until another route is shown, `shownRoute` has to give this very object: taking back a refused
   * change compares by identity.
   */
  showRoute(route: CandidatoRuta): void;
}

/** What to tell the seller. */
export type RouteChangeResult = { success: string; clientCode: string } | { warning: string };

/**
 * Warnings are ordinary results and mean that nothing was changed; failures of awaited work reject
 * instead.
 */
const NO_ROUTE = { warning: 'No se encontró una ruta asignada para hoy.' };
const ALREADY_LISTED = { warning: 'Ese cliente ya está en la ruta del día.' };
const NOT_LISTED = { warning: 'Ese cliente no está en la ruta del día.' };
const REMOVED = 'Cliente quitado de la ruta del día.';

export function tellFailedAddition(error: unknown): void {
  console.error('Error agregando cliente a la ruta del día', error);
  showErrorAlert('No se pudo agregar el cliente a la ruta del día.');
}

/**
 * Even a silent failure is logged; only the alert is left out.
 */
export function tellFailedRemoval(error: unknown, silent = false): void {
  console.error('Error quitando cliente de la ruta del día', error);
  if (!silent) showErrorAlert('No se pudo quitar el cliente de la ruta del día.');
}

/**
 * A route without a source counts as planned; only `legacy` marks a day route.
 */
function shownPlannedRoute(day: RouteDay): RutaOptimizada | null {
  const route = day.shownRoute();
  return route?.id && route._routeSource !== 'legacy' ? route : null;
}

/** Ask `shownPlannedRoute` first when it has answered: another change may have come in between. */
const lookUpPlannedRoute = (day: RouteDay) =>
  shownPlannedRoute(day) ?? getActiveRouteForSeller(day.userId, day.date);

/**
 * The stored values are trimmed but `code` is not, so it has to come without spaces around it.
 */
const findClient = (code: string, { clientes }: RouteDay) =>
  clientes.find(({ codigo, id }) => toTrimmedText(codigo) === code || toTrimmedText(id) === code);

/** Weekly routes keep their name: whoever leaves today's may still stand on the next one. */
function clientsOfNamesakes(route: RutaOptimizada, { date, history }: RouteDay): string[] {
  // The result lists who still stands on such a route. If C-8 leaves today's "Centro" but is on
  // tomorrow's "Centro", C-8 is in it and the client's record can keep that route name.
  const name = toMatchKey(route.nombre_ruta);
  return history
    .filter((other) => other._routeSource !== 'legacy')
    .filter((other) => other.id !== route.id && toMatchKey(other.nombre_ruta) === name)
    .filter((other) => outranks(other, route, 'left', date))
    .flatMap((other) => other.clientes_ordenados.map(routeEntryId));
}

function changePlannedRoute(
  route: RutaOptimizada,
  entries: ClienteRuta[],
  day: RouteDay,
  onRefused: (error: unknown) => void,
  onStored = () => {},
): void {
  // The total is counted from the new list, so it can't drift from the entries.
  const metricas = { ...route.metricas, total_clientes: entries.length };
  const changed = { ...route, clientes_ordenados: entries, metricas };
  // Shown before the write starts, so that the next change builds on this list and not on the
  // older one.
  day.showRoute(changed);
  const takeBack = (error: unknown) => {
    // Any other route on the screen is newer than both: it came with a later change, or from the live query.
    if (day.shownRoute() === changed) day.showRoute(route);
    // The refusal is reported even when a newer route stays on the screen.
    onRefused(error);
  };
  keepOptimizedRouteClients(route, entries, takeBack, onStored, clientsOfNamesakes(route, day));
}

/**
 * Called once the route itself is stored. A failure here is therefore a warning: the client is on
 * the route, and the queue keeps the entry for another try.
 */
function leaveOtherRoutes(entry: VendedorRouteCleanupSync): void {
  processRouteCleanupSync(entry).catch((error) => {
    console.error('La asignación local de ruta quedó pendiente de sincronización:', error);
    showWarningAlert(
      'El cliente quedó agregado en este dispositivo y se sincronizará cuando mejore la señal.',
    );
  });
}

function addToPlannedRoute(
  route: RutaOptimizada,
  client: Cliente,
  day: RouteDay,
): RouteChangeResult {
  const entries = route.clientes_ordenados;
  if (listsClient(entries, client)) return ALREADY_LISTED;
  // Queued before the route is written, so the task is already in the device's queue if the page
  // closes before the server answers. It is processed only when the write is stored.
  const cleanup = enqueueRouteCleanup({
    ...day,
    client,
    destination: { id: route.id, source: 'optimized' },
  });
  changePlannedRoute(
    route,
    [...entries, toPlannedEntry(client, entries.length + 1)],
    day,
    (error) => {
      // Without the addition there is nothing to clean up, and the client has to stay on the other
      // routes.
      routeCleanupQueue.drop(({ id }) => id === cleanup.id);
      tellFailedAddition(error);
    },
    () => leaveOtherRoutes(cleanup),
  );
  // The signal changes only the wording; the change is made the same way.
  const success = navigator.onLine
    ? 'Cliente agregado a la ruta actual.'
    : 'Cliente agregado. Se sincronizará cuando vuelva la conexión.';
  return { success, clientCode: routeCodeOf(client) };
}

/** Puts the client at the end of today's route; afterwards the client leaves the seller's other routes. */
export async function addRouteClient(code: string, day: RouteDay): Promise<RouteChangeResult> {
  const client = findClient(code, day);
  if (!client) return { warning: 'No se pudo encontrar el cliente para agregarlo a la ruta.' };
  // Only an explicit false blocks the addition; a client without the field counts as active.
  if (client.activo === false) {
    return { warning: 'Este cliente está inactivo y no puede agregarse a una ruta.' };
  }
  const found = await lookUpPlannedRoute(day);
  // The shown route is asked again after the wait. When C-9 and C-8 are added together, the later
  // one then starts from a list that already has the earlier one. Nothing is awaited between this
  // and showing the change.
  if (found) return addToPlannedRoute(shownPlannedRoute(day) ?? found, client, day);

  const route = await readDayRoute(day.userId, day.date);
  if (!route) return NO_ROUTE;
  if (listsClient(route.entries, client)) return ALREADY_LISTED;
  // The new entry goes last: after three entries it gets number 4.
  const entry = toDayRouteEntry(client, route.entries.length + 1, day);
  // A failed write rejects here, before the screen changes or a cleanup is queued.
  day.showRoute(await addToDayRoute(route, entry, client));
  leaveOtherRoutes(
    enqueueRouteCleanup({ ...day, client, destination: { id: route.id, source: 'legacy' } }),
  );
  return { success: 'Cliente agregado a la ruta del día.', clientCode: routeCodeOf(client) };
}

/** Takes the client off today's route and frees the client. `silent` concerns a refusal that comes later. */
export async function removeRouteClient(
  code: string,
  day: RouteDay,
  silent: boolean,
): Promise<RouteChangeResult> {
  const found = await lookUpPlannedRoute(day);
  if (found) {
    const route = shownPlannedRoute(day) ?? found;
    const kept = withoutClient(route.clientes_ordenados, code);
    // An equal length means that no entry carried the code, so neither the route nor the queue is
    // touched.
    if (kept.length === route.clientes_ordenados.length) return NOT_LISTED;
    // Dropped before the new list is shown and written, as the cleanup waits to see the client on
    // a route that the client now leaves.
    dropRouteCleanups(code, day.date);
    changePlannedRoute(route, kept, day, (error) => tellFailedRemoval(error, silent));
    const success = navigator.onLine
      ? REMOVED
      : 'Cliente quitado. Se sincronizará cuando vuelva la conexión.';
    return { success, clientCode: code };
  }

  const route = await readDayRoute(day.userId, day.date);
  if (!route) return NO_ROUTE;
  const kept = withoutClient(route.entries, code);
  if (kept.length === route.entries.length) return NOT_LISTED;
  // A client missing from the list of clients still leaves the route, but then no client record is
  // freed.
  day.showRoute(await shortenDayRoute(route, kept, findClient(code, day)));
  // Only after the awaited write, so a failed removal leaves the waiting cleanup in place.
  dropRouteCleanups(code, day.date);
  return { success: REMOVED, clientCode: code };
}
