/*
 * Chooses one route for each day of a period out of a seller's route history. A route is placed on
 * a day by the dates that it states, competes there with the one kept so far, and the winners are
 * reduced to a name and a list of stops.
 */
import { readCalendarDate } from '@/core/calendar/calendarDates';
import type { DateRange } from '@/core/calendar/periods';
import { firstFilledText } from '@/core/text/trimmedText';
import {
  type CandidatoRuta,
  compareSellerRouteCandidates,
} from '@/seller/day-route/sellerRouteCandidates';
import { presentValues } from '@/seller/identity/clientIdentity';
import type { RouteEntryKpi } from '@/seller/indicators/routeEntries';

export interface RouteOfDay {
  /** '' without one. */
  name: string;
  items: readonly RouteEntryKpi['item'][];
}

const DAY_FIELDS = ['fecha_vigencia', 'fecha', 'fechaRuta', 'fecha_ruta', 'date'];
const CREATION_FIELDS = ['fecha_creacion', 'createdAt'];

/** Routes are made ahead of their days: the day of its making counts only for a route that names no other. */
function daysOf(route: CandidatoRuta): string[] {
  // Dates that can't be read drop out first, so a route whose stated days are all unreadable still
  // falls back to its creation day.
  const [stated = [], made = []] = [DAY_FIELDS, CREATION_FIELDS].map((fields) =>
    presentValues(route, fields).map(readCalendarDate).filter(Boolean),
  );
  return stated.length > 0 ? stated : made;
}

/**
 * Only a legacy route may take its stops from the older lists; any other one without ordered
 * clients counts as empty.
 */
function itemsOf(route: CandidatoRuta): RouteOfDay['items'] {
  const older = route._routeSource === 'legacy' ? [route.clientes, route.items] : [];
  return [route.clientes_ordenados, ...older].find((list) => list?.length) ?? [];
}

/**
 * Having stops outweighs the comparator: a route with stops against an empty one gives 0 - 1 = -1
 * and wins, the reverse gives 1 and loses. At 0 the comparator decides.
 */
const isBetter = (route: CandidatoRuta, kept: CandidatoRuta) =>
  (Number(itemsOf(kept).length > 0) - Number(itemsOf(route).length > 0) ||
    compareSellerRouteCandidates(route, kept)) < 0;

/** One route for each day of the period that has any, by `YYYY-MM-DD`. */
export function routesOfPeriod(
  history: readonly CandidatoRuta[],
  { start, end }: DateRange,
): Map<string, RouteOfDay> {
  const best = new Map<string, CandidatoRuta>();
  for (const route of history) {
    // A route counts for one day at most, the first of its dates within the period.
    const day = daysOf(route).find((date) => start <= date && date <= end);
    if (!day) continue;
    const kept = best.get(day);
    if (!kept || isBetter(route, kept)) best.set(day, route);
  }
  return new Map(
    Array.from(best, ([day, route]) => {
      const name = firstFilledText(...presentValues(route, ['nombre_ruta', 'nombre']));
      return [day, { name, items: itemsOf(route) }];
    }),
  );
}
