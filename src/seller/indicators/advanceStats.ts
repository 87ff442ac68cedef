/*
 * Turns a seller's routes, orders and visits into the progress figures of one day or of a longer
 * period. The records are grouped by day and matched with that day's route entries, and the counts
 * of the days are added up, while sales and goal are worked out over the whole range. For a single
 * day, a stored record of the same date raises counts that come out lower and fills in a goal,
 * channels or name that can't be derived.
 */
import type { DateRange } from '@/core/calendar/periods';
import type { Cliente } from '@/core/records/cliente';
import { percentOfGoal } from '@/kpi/engine/metrics/goalArithmetic';
import type { KpiRutaDiaria } from '@/routes/services/routeRecords';
import type { IndexedOrder, IndexedVisit } from '@/seller/index/vendorDataIndex';
import type { RouteOfDay } from '@/seller/indicators/periodRoutes';
import {
  buildRouteEntries,
  countVisited,
  type RouteEntryKpi,
} from '@/seller/indicators/routeEntries';
import {
  channelsOf,
  type RouteIndicators,
  type RouteTally,
  sumValidSales,
  toRouteIndicators,
} from '@/seller/indicators/routeIndicators';
import {
  type GoalBasis,
  goalOfPeriod,
  isQuotaMet,
  windowOfDay,
} from '@/seller/indicators/salesGoal';

/** The figures of the day or period chosen on the progress screen. */
export interface AdvanceStats extends Omit<RouteIndicators, 'totalVisitasPendientes'> {
  visitasPendientes: number;
  /** Whole percent. */
  goalProgressPercent: number;
  /**
   * True for any computed goal, even one of 0, and for a stored goal above 0.
   */
  goalAvailable: boolean;
  /** The goal may still arrive. */
  goalPending: boolean;
  /**
   * Holds a client object once, even if it is on the routes of several days; entries without a
   * known client are left out.
   */
  mapClients: Cliente[];
  routeName: string;
}

export interface AdvanceSources {
  range: DateRange;
  /** By day. */
  routes: ReadonlyMap<string, RouteOfDay>;
  clientes: readonly Cliente[];
  /** The seller's own, of any day. */
  orders: readonly IndexedOrder[];
  visits: readonly IndexedVisit[];
  basis: GoalBasis;
  /**
   * While false, a goal that can't be found is reported as pending instead of missing.
   */
  hasPayRules: boolean;
  /** What was noted on a single day: it still knows visits and goals that the lists have lost. */
  stored?: Partial<KpiRutaDiaria>;
}

const ROUTE_OF_THE_DAY = 'Ruta del Día';

/**
 * Renames the pending count, which is why AdvanceStats omits the long name from RouteIndicators.
 */
function toFigures(tally: RouteTally) {
  const { totalVisitasPendientes, ...figures } = toRouteIndicators(tally);
  return { ...figures, visitasPendientes: totalVisitasPendientes };
}

/** What every other screen gets. */
export const EMPTY_ADVANCE_STATS: Readonly<AdvanceStats> = {
  ...toFigures({ total: 0, visited: 0, bought: 0, sold: 0, goal: 0, channels: channelsOf([]) }),
  goalProgressPercent: 0,
  goalAvailable: false,
  goalPending: false,
  mapClients: [],
  routeName: ROUTE_OF_THE_DAY,
};

function byDay<T extends { date: string }>(records: readonly T[]): Map<string, T[]> {
  const days = new Map<string, T[]>();
  for (const record of records) {
    if (!days.has(record.date)) days.set(record.date, []);
    days.get(record.date)?.push(record);
  }
  return days;
}

/** Orders and visits count for the route of their own day only. */
function tallyRoutes({ routes, clientes, orders, visits }: AdvanceSources) {
  const ordersByDay = byDay(orders);
  // Visits have to be finished to count, but orders go in whatever their state: countVisited needs
  // them all for `visited` and picks the valid ones for `bought`.
  const visitsByDay = byDay(visits.filter(({ completed }) => completed));
  const entries: RouteEntryKpi[] = [];
  let visited = 0;
  let bought = 0;
  for (const day of [...routes.keys()].sort()) {
    const ofDay = buildRouteEntries(routes.get(day)?.items ?? [], clientes, 'route');
    const counts = countVisited(ofDay, {
      orders: ordersByDay.get(day) ?? [],
      visits: visitsByDay.get(day) ?? [],
    });
    // Entries of different days aren't merged, so a client on the routes of three days adds 3 to
    // the total.
    entries.push(...ofDay);
    visited += counts.visited;
    bought += counts.bought;
  }
  return { entries, visited, bought };
}

function storedChannels(stored: Partial<KpiRutaDiaria>): RouteTally['channels'] {
  const { especializados = 0, intermedios = 0, distribucion = 0 } = stored;
  const { recuperar = 0, potencial = 0, inactivos = 0 } = stored;
  return { especializados, intermedios, distribucion, recuperar, potencial, inactivos };
}

export function computeAdvanceStats(sources: AdvanceSources): AdvanceStats {
  const { range, basis } = sources;
  const { start, end } = range;
  // Over several days, or with a record of another date, the empty object makes every stored
  // figure below fall back to 0.
  const stored = start === end && sources.stored?.fecha === start ? sources.stored : {};
  const { totalVisitas = 0, visitasRealizadas = 0, visitasPendientes = 0 } = stored;
  const { clientesCompraron = 0, metaDinero: storedGoal = 0 } = stored;
  const { entries, visited, bought } = tallyRoutes(sources);
  const channels = channelsOf(entries);
  // Sales come from all orders in the range, also those of clients who are on no route.
  const sold = sumValidSales(sources.orders.filter(({ date }) => start <= date && date <= end));
  const computedGoal = goalOfPeriod(start, end, basis);
  // A computed 0 has to survive, since it can mean that the quota is already sold; `||` would
  // bring back the stored goal.
  const goal = computedGoal ?? storedGoal;
  const goalAvailable = computedGoal !== null || storedGoal > 0;
  const dayName = sources.routes.get(start)?.name || stored.routeName || ROUTE_OF_THE_DAY;
  // The total must cover whatever was noted: with 10 entries, no stored total, 12 visits made and
  // 0 pending, it is 12.
  return {
    ...toFigures({
      total: Math.max(entries.length, totalVisitas, visitasRealizadas + visitasPendientes),
      visited: Math.max(visited, visitasRealizadas),
      bought: Math.max(bought, clientesCompraron),
      sold,
      goal,
      channels: Object.values(channels).some(Boolean) ? channels : storedChannels(stored),
    }),
    goalProgressPercent: percentOfGoal(
      sold,
      goal,
      isQuotaMet(start, windowOfDay(start, basis), basis),
    ),
    goalAvailable,
    goalPending: !goalAvailable && !sources.hasPayRules,
    mapClients: [...new Set(entries.flatMap(({ cliente }) => cliente ?? []))],
    routeName: start === end ? dayName : 'Rutas del período',
  };
}
