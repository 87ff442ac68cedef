/*
 * Decides why and how urgently a client should be visited, from the age and number of the client's
 * orders and the visits that brought none. Visit reasons are completed with built-in rules by
 * name, turned into numeric limits and ranked, while orders are indexed by client reference; both
 * results are remembered for their list. The first ranked reason whose limits all hold wins, and
 * the scheduled reason is the fallback. The days overdue are a separate calculation that needs
 * only the last visit and the frequency.
 */
import {
  daysBetween,
  readCalendarDate,
  toISODateString,
  toLocalNoon,
} from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { stripAccents } from '@/core/text/foldText';
import { readTimestampMillis } from '@/core/time/timestamps';

export interface VisitPriority {
  /** Name of the visit reason that applies. */
  motivo: string;
  /** "gris" only without a client. */
  color: 'configurable' | 'gris';
  /** Lower is more urgent. */
  prioridad: number;
  backgroundColor: string;
  textColor: string;
}

/** The rule fields of a visit reason. A text counts as its number, "" as 0. */
export interface VisitReasonRule {
  kpiPrioridad?: number;
  diasSinCompraMin?: number | string;
  /**
   * Inclusive: with 179, a client at 179 days still matches and one at 180 doesn't.
   */
  diasSinCompraMax?: number | string;
  compras12MesesMin?: number | string;
  visitasSinPedidoMin?: number | string;
  /**
   * The reason holds only while fewer days have passed since the last order than the client's
   * visit frequency.
   */
  usarFrecuenciaCliente?: boolean;
  /** "#RRGGBB". */
  kpiBgColor?: string;
  kpiTextColor?: string;
}

export interface VisitReason extends VisitReasonRule {
  nombre?: string;
}

/** What `getVisitReasonProfile` gives: numbers only. */
export interface VisitReasonProfile extends VisitReasonRule {
  diasSinCompraMin?: number;
  diasSinCompraMax?: number;
  compras12MesesMin?: number;
  visitasSinPedidoMin?: number;
}

/**
 * Keys are in the form that normalizeReasonName gives, without accents and in upper case; a key in
 * another form would not be found. URGENTE and RECUPERACION both start at 90 days, and the better
 * priority of URGENTE decides once there are three orders within a year.
 */
const BUILT_IN_RULES: ReadonlyMap<string, VisitReasonProfile> = new Map([
  [
    'VERIFICACION',
    { kpiPrioridad: 1, diasSinCompraMin: 180, kpiBgColor: '#FEE2E2', kpiTextColor: '#991B1B' },
  ],
  [
    'URGENTE',
    {
      kpiPrioridad: 2,
      diasSinCompraMin: 90,
      compras12MesesMin: 3,
      kpiBgColor: '#FEF9C3',
      kpiTextColor: '#854D0E',
    },
  ],
  [
    'RECUPERACION',
    {
      kpiPrioridad: 3,
      diasSinCompraMin: 90,
      diasSinCompraMax: 179,
      kpiBgColor: '#FFEDD5',
      kpiTextColor: '#C2410C',
    },
  ],
  [
    'PREVENTIVA',
    { kpiPrioridad: 4, visitasSinPedidoMin: 2, kpiBgColor: '#DBEAFE', kpiTextColor: '#1E40AF' },
  ],
  [
    'PROGRAMADA',
    {
      kpiPrioridad: 5,
      usarFrecuenciaCliente: true,
      kpiBgColor: '#D1FAE5',
      kpiTextColor: '#065F46',
    },
  ],
]);

/**
 * Names alone are enough, because rankReasons fills in limits, priorities and colors from the
 * built-in rules.
 */
const DEFAULT_REASONS: readonly VisitReason[] = [
  'VERIFICACIÓN',
  'URGENTE',
  'RECUPERACIÓN',
  'PREVENTIVA',
  'PROGRAMADA',
].map((nombre) => ({ nombre }));

const DAY = 86_400_000;
/**
 * Days for a client without a dated order. It lies above the 180 of VERIFICACION and the 179 at
 * which RECUPERACION ends, so among the built-in rules the first applies.
 */
const NEVER_BOUGHT = 9999;
const NO_PRIORITY = 999;
const DEFAULT_FREQUENCY = 30;
/** Days in which visits without an order count. */
const RECENT_DAYS = 30;
/**
 * Compared with the state in lower case, so entries here must be lower case too.
 */
const ORDERS_WITHOUT_SALE = ['sin venta', 'anulado'];

const normalizeReasonName = (name: unknown) =>
  stripAccents(String(name ?? '').trim()).toUpperCase();

/** Built-in rule of a reason's name; an empty record for any other name. */
export function getVisitReasonProfile(reasonName: string): VisitReasonProfile {
  // The copy keeps callers from changing the shared table; spreading undefined gives the empty
  // record.
  return { ...BUILT_IN_RULES.get(normalizeReasonName(reasonName)) };
}

/** Undefined for a field that doesn't count. */
function readLimit(value: number | string | null | undefined): number | undefined {
  // Number('') and Number(null) are both 0, so an emptied field is a limit of 0 and not a missing
  // one. Text that isn't a number gives no limit.
  return value !== undefined && Number.isFinite(Number(value)) ? Number(value) : undefined;
}

/**
 * A reason ready for comparison: an undefined limit is not checked, and the normalized name serves
 * to find the fallback.
 */
interface RankedReason {
  priority: VisitPriority;
  name: string;
  minDays?: number;
  maxDays?: number;
  minPurchases?: number;
  minVisits?: number;
  byFrequency: boolean;
}

/** Most urgent first. */
const rankReasons = rememberForList((reasons: readonly VisitReason[]): RankedReason[] =>
  reasons
    .map((given) => {
      // The given fields come last and win over the built-in ones. A key that is present with
      // undefined also wins, and so removes the built-in limit.
      const reason = { ...getVisitReasonProfile(given.nombre ?? ''), ...given };
      return {
        priority: describePriority(reason),
        name: normalizeReasonName(reason.nombre),
        minDays: readLimit(reason.diasSinCompraMin),
        maxDays: readLimit(reason.diasSinCompraMax),
        minPurchases: readLimit(reason.compras12MesesMin),
        minVisits: readLimit(reason.visitasSinPedidoMin),
        byFrequency: Boolean(reason.usarFrecuenciaCliente),
      };
    })
    .sort((a, b) => a.priority.prioridad - b.priority.prioridad),
);

function describePriority(reason: VisitReason): VisitPriority {
  // An empty name or color falls back like a missing one. A reason without a usable priority gets
  // 999 and ranks behind those with lower numbers.
  return {
    motivo: reason.nombre || 'PROGRAMADA',
    color: 'configurable',
    prioridad: toFiniteNumber(reason.kpiPrioridad ?? undefined, NO_PRIORITY),
    backgroundColor: reason.kpiBgColor || '#D1FAE5',
    textColor: reason.kpiTextColor || '#065F46',
  };
}

interface ClientOrder {
  /** Milliseconds; the start of the local day when the order has a date alone. */
  time: number;
  /** YYYY-MM-DD. */
  date: string;
  withoutSale: boolean;
}

/** Starts of local days in milliseconds: thousands of orders share a few hundred dates. */
const dayStarts = new Map<string, number>();

/** Milliseconds; 0 for a date that can't be read. */
function startOfDay(date: string): number {
  // A date that can't be read is stored as 0, which is why the test is for undefined: a check for
  // falsy values would work it out again each time.
  let start = dayStarts.get(date);
  if (start === undefined) {
    start = toLocalNoon(date).setHours(0, 0, 0, 0) || 0;
    dayStarts.set(date, start);
  }
  return start;
}

/** Milliseconds; a date alone means the start of that local day. 0 when it can't be read. */
function readMoment(value: unknown, date: string): number {
  // YYYY-MM-DD has 10 characters. Longer texts and values that aren't text carry a time of day,
  // which has to be kept.
  const isDateAlone = typeof value === 'string' && value.trim().length <= 10;
  return isDateAlone ? startOfDay(date) : readTimestampMillis(value);
}

function readClientOrder(order: Pedido): ClientOrder {
  const moment = order.fecha || order.created_at;
  const date = readCalendarDate(moment);
  const state = String(order.estado || order.status || '').toLowerCase();
  return {
    time: readMoment(moment, date),
    date,
    withoutSale: ORDERS_WITHOUT_SALE.includes(state),
  };
}

function readClientReference(order: Pedido): string {
  const { clienteId, cliente_id, ClienteId, clienteCodigo, codigo_cliente } = order;
  // The first name with a value decides, so an order is filed under one reference only and can't
  // be counted under both the code and the id of a client.
  return String(
    clienteId || cliente_id || ClienteId || clienteCodigo || codigo_cliente || '',
  ).trim();
}

/** Orders by client reference; those of one client are read when somebody asks for them. */
const indexOrders = rememberForList((orders: readonly Pedido[]) => {
  const ordersByClient = new Map<string, Pedido[]>();
  for (const order of orders) {
    const reference = readClientReference(order);
    const ofClient = ordersByClient.get(reference);
    if (ofClient) ofClient.push(order);
    else ordersByClient.set(reference, [order]);
  }
  // Orders without a reference must go: a client without a code or id is looked up with '' and
  // would otherwise receive them all.
  ordersByClient.delete('');
  // The second map starts empty and is filled by findClientOrders, client by client.
  return { ordersByClient, read: new Map<string, ClientOrder[]>() };
});

function findClientOrders(client: Cliente, orders: readonly Pedido[]): ClientOrder[] {
  const { ordersByClient, read } = indexOrders(orders);
  const references = [client.codigo, client.id].map((reference) => String(reference ?? '').trim());
  // Where code and id are equal, the set leaves one reference; otherwise the same orders would be
  // returned twice and double the purchases.
  return [...new Set(references)].flatMap((reference) => {
    const known = read.get(reference);
    if (known) return known;
    const clientOrders = (ordersByClient.get(reference) ?? []).map(readClientOrder);
    read.set(reference, clientOrders);
    return clientOrders;
  });
}

function countVisitsWithoutOrder(client: Cliente, orders: readonly ClientOrder[], now: number) {
  const lastVisit = readCalendarDate(client.ultimo_visita);
  if (!lastVisit) return 0;
  // Exactly 30 times 24 hours before now, not calendar days. At 20:00, a visit dated 30 days
  // earlier counts from its midnight and is already outside.
  const limit = now - RECENT_DAYS * DAY;
  const isRecentVisit = readMoment(client.ultimo_visita, lastVisit) >= limit;
  const hasOrderOfThatDay = orders.some(({ date }) => date === lastVisit);
  const recentWithoutSale = orders.filter(({ time, withoutSale }) => withoutSale && time >= limit);
  // The visit itself adds one only if no order has its date. A voided order of that same day is
  // therefore counted once, by the second term.
  return (isRecentVisit && !hasOrderOfThatDay ? 1 : 0) + recentWithoutSale.length;
}

const isAtLeast = (value: number, limit: number | undefined) =>
  limit === undefined || value >= limit;

/** Pass the same orders array for every client of a list: the orders of a client are then looked up, not searched. */
export function getClientVisitPriority(
  client: Cliente | null | undefined,
  now: Date,
  orders: readonly Pedido[] = [],
  visitReasons: readonly VisitReason[] = [],
): VisitPriority {
  if (!client) {
    return {
      motivo: 'N/A',
      color: 'gris',
      prioridad: 99,
      backgroundColor: '#e5e7eb',
      textColor: '#1f2937',
    };
  }

  // A copy, since setFullYear changes the date it is called on and the caller's now must stay as
  // it is.
  const yearAgo = new Date(now);
  yearAgo.setFullYear(yearAgo.getFullYear() - 1);
  const clientOrders = findClientOrders(client, orders);
  // Orders with an unreadable date have time 0 and can't become the latest; if there are no
  // others, the client counts as one who never bought.
  const lastOrder = clientOrders.reduce((latest, { time }) => Math.max(latest, time), 0);
  // Full days, rounded down: 90 days and 20 hours are 90. An order dated ahead of now gives 0
  // instead of a negative age.
  const daysWithoutPurchase = lastOrder
    ? Math.max(0, Math.floor((now.getTime() - lastOrder) / DAY))
    : NEVER_BOUGHT;
  const purchases = clientOrders.filter(({ time }) => time >= yearAgo.getTime()).length;
  const visitsWithoutOrder = countVisitsWithoutOrder(client, clientOrders, now.getTime());
  // A frequency of 0 is replaced by 30 as well.
  const frequency = toFiniteNumber(client.frecuencia_dias) || DEFAULT_FREQUENCY;

  // A given list replaces the default one entirely; its reasons still take missing fields from the
  // built-in rules of the same name.
  const reasons = rankReasons(visitReasons.length ? visitReasons : DEFAULT_REASONS);
  // The list is ranked, so the first match is the most urgent; the stable sort keeps equal
  // priorities in their given order. A reason without any limit is passed over, as it would
  // otherwise match every client.
  const applying = reasons.find(
    ({ minDays, maxDays, minPurchases, minVisits, byFrequency }) =>
      (byFrequency || [minDays, maxDays, minPurchases, minVisits].some((x) => x !== undefined)) &&
      isAtLeast(daysWithoutPurchase, minDays) &&
      (maxDays === undefined || daysWithoutPurchase <= maxDays) &&
      isAtLeast(purchases, minPurchases) &&
      isAtLeast(visitsWithoutOrder, minVisits) &&
      (!byFrequency || daysWithoutPurchase < frequency),
  );
  const scheduled = reasons.find(({ name }) => name === 'PROGRAMADA');
  // The priority object belongs to the remembered ranking, so the caller gets a copy that can be
  // changed without affecting later results.
  return { ...((applying ?? scheduled)?.priority ?? describePriority({})) };
}

/** On `day`, YYYY-MM-DD. Negative before the visit is due; NaN without a last visit or a frequency. */
export function getDaysOverdue(
  client: Pick<Cliente, 'ultimo_visita' | 'frecuencia_dias'>,
  day: string,
): number {
  const lastVisit = readCalendarDate(client.ultimo_visita);
  // There is no default of 30 here: a missing frequency becomes the text "undefined", which parses
  // to NaN and makes the result NaN.
  const frequency = Number.parseFloat(String(client.frecuencia_dias));
  return daysBetween(lastVisit, toISODateString(day)) - frequency;
}
