import { toISODateString } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { normalizeStatusCode, stripAccents } from '@/core/text/foldText';
import { toDateValue } from '@/routes/services/dateValue';
import { createOrderFacts, toMatchKey } from '@/routes/services/orderFacts';
import type { KpiRutaDiaria } from '@/routes/services/routeRecords';
import { namesSeller } from '@/routes/services/routeRecords';
import type { RouteSummaryEntry } from '@/routes/services/routeSummaryEntries';

export interface RouteEffectiveness {
  /** Whole percent, 0 to 100. */
  percentage: number;
  buyers: number;
  completedVisits: number;
  /** 'DAILY_KPI': from the seller's day record; 'RECONSTRUCTED': from orders and visits. */
  source: 'DAILY_KPI' | 'RECONSTRUCTED';
}

/** A document of kpi_ruta_diaria reduced to what the effectiveness reads. */
export type DailyRouteKpiRow = { id: string } & Partial<
  Pick<KpiRutaDiaria, 'uid' | 'fecha' | 'routeName' | 'visitasRealizadas' | 'clientesCompraron'>
>;

export type EffectivenessRoute = Pick<
  RouteSummaryEntry,
  'id' | 'nombre_ruta' | 'fecha_vigencia' | 'fecha' | 'vendedor_id' | 'vendedor_asignado'
>;

const CALLED_OFF_VISIT = /^(?:CANCELAD|ANULAD)[OA]$/;
const FINISHED_VISIT = /^(?:FINALIZAD|COMPLETAD|REALIZAD|VISITAD|ATENDID)[OA]$/;

/** `YYYY-MM-DD` on this device; '' when unreadable. */
function toDay(value: unknown): string {
  const isDay = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  return isDay ? value : toISODateString(toDateValue(value));
}

/** "c-001" on an order and "C001" on a visit are one client. */
function keyOfClientId(id: unknown): string {
  const key = toMatchKey(id).replace(/[^A-Z0-9]/g, '');
  return key && `ID:${key}`;
}

function keyOfClientName(name: unknown): string {
  const key = stripAccents(toMatchKey(name))
    .replace(/[^A-Z0-9]+/g, ' ')
    .trim();
  return key && `NAME:${key}`;
}

function appendTo<T>(lists: Map<string, T[]>, key: string, item: T): void {
  const list = lists.get(key);
  if (list) list.push(item);
  else lists.set(key, [item]);
}

/** What is known of one route so far. */
interface Tally {
  id: string;
  buyers: Set<string>;
  /** The buyers too. */
  visited: Set<string>;
  /** The seller's own counters; of several day records the one with most visits. */
  counted?: { visits: number; buyers: number };
}

const NONE: readonly Tally[] = [];

const keysOf = (...names: unknown[]) => new Set(names.map(toMatchKey).filter(Boolean));

/** Tells for which routes a record counts, by the route's name, the day and the people that it holds. */
function indexRoutes(routes: readonly EffectivenessRoute[]) {
  // By day first; the routes without a day lie under ''.
  const days = new Map<string, Record<'byName' | 'bySeller', Map<string, Tally[]>>>();
  const tallies = routes.map((route) => {
    const tally: Tally = { id: route.id, buyers: new Set(), visited: new Set() };
    const day = toDay(route.fecha_vigencia || route.fecha);
    const index = days.get(day) ?? { byName: new Map(), bySeller: new Map() };
    days.set(day, index);
    for (const name of keysOf(route.id, route.nombre_ruta)) appendTo(index.byName, name, tally);
    for (const seller of keysOf(route.vendedor_id, route.vendedor_asignado)) {
      if (day && namesSeller(seller)) appendTo(index.bySeller, seller, tally);
    }
    return tally;
  });

  const keyOf = readOnce(toMatchKey);
  const named = (name: unknown, day: string) => days.get(day)?.byName.get(keyOf(name)) ?? NONE;
  const ofDay = (name: unknown, day: string) => (day ? named(name, day) : NONE);
  /** Of two routes on one day nobody knows which the seller was on. */
  function ofSeller(seller: unknown, day: string): readonly Tally[] {
    const own = days.get(day)?.bySeller.get(keyOf(seller));
    return own?.length === 1 ? own : NONE;
  }
  /** A record that names a route of its day counts for no seller. A route without a day takes all days. */
  function credit(
    { name, day, people }: { name: unknown; day: string; people: readonly unknown[] },
    count: (tally: Tally) => void,
  ): void {
    named(name, '').forEach(count);
    const matching = ofDay(name, day);
    if (matching.length > 0) matching.forEach(count);
    else for (const person of people) ofSeller(person, day).forEach(count);
  }
  return { tallies, ofDay, ofSeller, credit };
}

/** Of those with most visits the first: day records that name the route come before those of its seller. */
function takeCounters(tallies: readonly Tally[], record: DailyRouteKpiRow): void {
  const visits = toFiniteNumber(record.visitasRealizadas);
  for (const tally of tallies) {
    if (visits <= (tally.counted?.visits ?? 0)) continue;
    tally.counted = { visits, buyers: toFiniteNumber(record.clientesCompraron) };
  }
}

function toEffectiveness(tally: Tally): RouteEffectiveness {
  const { counted, visited } = tally;
  const completedVisits = Math.max(visited.size, counted?.visits ?? 0);
  const buyers = Math.min(completedVisits, Math.max(tally.buyers.size, counted?.buyers ?? 0));
  return {
    percentage: completedVisits > 0 ? Math.round((buyers * 100) / completedVisits) : 0,
    buyers,
    completedVisits,
    source: counted && counted.visits >= visited.size ? 'DAILY_KPI' : 'RECONSTRUCTED',
  };
}

function wasMade(visit: VisitaCliente, codeOf: (word: unknown) => string): boolean {
  const state = codeOf(visit.estado || visit.status);
  if (CALLED_OFF_VISIT.test(state)) return false;
  return (
    FINISHED_VISIT.test(state) ||
    codeOf(visit.tipo) === 'NO_VENTA' ||
    visit.isNoVenta === true ||
    visit.noSale === true ||
    Boolean(visit.completedById || visit.completedByNombre)
  );
}

/**
 * For each route id the share of buyers among the clients visited on its day. The seller's day record and what orders,
 * visits and the clients' last visits tell are both incomplete, so the larger figures count.
 */
export async function computeRouteEffectiveness(
  routes: readonly EffectivenessRoute[],
  orders: readonly Pedido[],
  visits: readonly VisitaCliente[] = [],
  dailyKpis: readonly DailyRouteKpiRow[] = [],
  clients: readonly Cliente[] = [],
  signal = new AbortController().signal,
): Promise<Map<string, RouteEffectiveness>> {
  const { tallies, ofDay, ofSeller, credit } = indexRoutes(routes);
  const { isVoided } = createOrderFacts();
  const dayOf = readOnce(toDay);
  const codeOf = readOnce(normalizeStatusCode);
  const idKey = readOnce(keyOfClientId);
  const clientKey = (id: unknown, name: unknown) => idKey(id) || keyOfClientName(name);

  const each = <T>(list: readonly T[], visit: (item: T) => void) =>
    forEachInSlices(list, visit, signal);

  await each(orders, (order) => {
    const client = clientKey(order.clienteId, order.clienteNombre);
    if (!client || isVoided(order)) return;
    const people = [order.vendedorId, order.vendedorNombre, order.creado_por, order.creadoPor];
    credit({ name: order.ruta, day: dayOf(order.fecha), people }, ({ buyers, visited }) => {
      buyers.add(client);
      visited.add(client);
    });
  });
  await each(visits, (visit) => {
    const client = clientKey(visit.clienteCodigo, visit.clienteNombre);
    if (!client || !wasMade(visit, codeOf)) return;
    const people = [
      visit.usuarioId,
      visit.usuario,
      visit.vendedorId,
      visit.vendedorNombre,
      visit.mercaderistaId,
      visit.mercaderistaNombre,
    ];
    credit({ name: visit.ruta, day: dayOf(visit.fecha), people }, ({ visited }) =>
      visited.add(client),
    );
  });
  await each(clients, (record) => {
    const client = clientKey(record.codigo || record.id, record.nombre_negocio || record.nombre);
    const day = dayOf(record.ultimo_visita || record.ultima_visita);
    if (!client || !day) return;
    credit({ name: record.ruta, day, people: [] }, ({ visited }) => visited.add(client));
  });
  await each(dailyKpis, (record) =>
    takeCounters(ofDay(record.routeName, dayOf(record.fecha)), record),
  );
  await each(dailyKpis, (record) =>
    takeCounters(ofSeller(record.uid, dayOf(record.fecha)), record),
  );

  return new Map(tallies.map((tally) => [tally.id, toEffectiveness(tally)]));
}
