/*
 * Counts the current month's sales, orders and visits and relates the sales to the goal. The last
 * result is kept for the whole module together with what it was counted from, and is given again
 * while all of that is the same. Lists are compared by identity, so a change must arrive as a new
 * array; one altered in place would bring back the old figures.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { isAnnulledAsWritten } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';

/** Figures of the current month; amounts in pesos. */
export interface AdminHomeStats {
  ventasMes: number;
  countPedidos: number;
  ventasHoy: number;
  /** Orders count as visits too. */
  visitasMes: number;
  /** Per cent of the month's goal. */
  cumplimiento: number;
}

interface Computation {
  orders: readonly Pedido[];
  visits: readonly VisitaCliente[];
  monthGoal: number;
  /**
   * Belongs to the comparison because the figures change at midnight even if the lists don't.
   */
  today: string;
  stats: AdminHomeStats;
}

/** Coming back to the home brings the same lists again. */
let last: Computation | null = null;

/**
 * Two records with the same key are one event. Trimming and lower case make " PAULA " and "Paula"
 * equal, as in "2026-06-10|c-1|paula|visita|v-1"; the kind keeps an order and a visit apart even
 * if their ids match.
 */
function eventKey(day: string, client: unknown, person: unknown, kind: string, id: unknown) {
  const names = [client, person].map((name) =>
    String(name ?? '')
      .trim()
      .toLowerCase(),
  );
  return [day, ...names, kind, id].join('|');
}

function computeMonth(
  orders: readonly Pedido[],
  visits: readonly VisitaCliente[],
  today: string,
): Omit<AdminHomeStats, 'cumplimiento'> {
  // "2026-06-10" gives "2026-06", and the start of the text decides whether a record belongs to
  // the month. A record without a date becomes an empty text and is left out.
  const month = today.slice(0, 7);
  const events = new Set<string>();
  let ventasMes = 0;
  let countPedidos = 0;
  let ventasHoy = 0;

  orders.forEach((order, place) => {
    const day = String(order.fecha ?? '');
    if (!day.startsWith(month) || isAnnulledAsWritten(order)) return;
    const total = toFiniteNumber(order.total);
    ventasMes += total;
    countPedidos += 1;
    // Compares the whole text, so `fecha` has to be the bare day to count for today.
    if (day === today) ventasHoy += total;
    const client = order.clienteId || order.clienteCodigo || order.clienteNombre;
    const seller = order.creadoPor || order.vendedorId || order.vendedorNombre;
    // Without an id the place in the list stands in for it, so two such orders of one client and
    // day remain two events.
    events.add(eventKey(day, client, seller, 'venta', order.id || place));
  });
  visits.forEach((visit, place) => {
    const day = String(visit.fecha ?? '');
    if (!day.startsWith(month)) return;
    const client = visit.clienteCodigo || visit.clienteId || visit.clienteNombre;
    const user = visit.usuario || visit.vendedorId || visit.vendedorNombre;
    events.add(eventKey(day, client, user, 'visita', visit.id || place));
  });
  return { ventasMes, countPedidos, ventasHoy, visitasMes: events.size };
}

export function computeAdminHomeStats(
  orders: readonly Pedido[],
  visits: readonly VisitaCliente[],
  monthGoal: number,
): AdminHomeStats {
  const today = todayLocalISODate();
  if (
    last?.orders === orders &&
    last.visits === visits &&
    last.monthGoal === monthGoal &&
    last.today === today
  ) {
    return last.stats;
  }
  const figures = computeMonth(orders, visits, today);
  // Without a goal there is nothing to divide by, and the share is 0. Above the goal it goes past
  // 100.
  const cumplimiento = monthGoal > 0 ? (figures.ventasMes / monthGoal) * 100 : 0;
  const stats = { ...figures, cumplimiento };
  last = { orders, visits, monthGoal, today, stats };
  return stats;
}
