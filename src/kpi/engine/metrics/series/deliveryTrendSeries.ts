/*
 * Groups the orders of the period by day or by month and writes a line for each group, oldest
 * first. Every group is gone through twice: once for what became of its orders, by state, and once
 * for the routes, sellers, clients and deliverers involved. Both results are spread into one
 * detail, and the line's value is taken from the delivered and dispatched counts in it. Both
 * passes expect a group with at least one order.
 */
import { daysBetween } from '@/core/calendar/calendarDates';
import { dayAndTimeMillis } from '@/core/history/historicalRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { percentOfGoal } from '@/kpi/engine/metrics/goalArithmetic';
import { dayLabel, shortMonthLabel } from '@/kpi/engine/metrics/monthNames';
import { readTimestampMs } from '@/kpi/engine/metrics/recordReaders';
import { dayOf, monthOf, plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import {
  clientsByCode,
  routeOf,
  shownUserName,
  usersById,
} from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import {
  addTo,
  groupSliced,
  highestKey,
  inKeyOrder,
  type Tally,
} from '@/kpi/engine/metrics/sales/tallies';
import {
  type ChartSeriesText,
  EMPTY_SERIES,
  seriesLine,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { chartSourceOf } from '@/kpi/engine/metrics/series/chartSource';
import { topClientName } from '@/kpi/engine/metrics/series/clientGroups';
import { clientKeyOf } from '@/kpi/engine/metrics/series/orderLookups';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { statusCode } from '@/kpi/engine/metrics/statusCode';

/**
 * Compared with the code of an order's state. 'ENTREGADO_PARCIAL' isn't among them, so a partial
 * delivery is counted on its own and adds nothing to the sales or the delivery time.
 */
const DELIVERED: ReadonlySet<string> = new Set([
  'ENTREGADO',
  'FACTURADO',
  'COMPLETADO',
  'FINALIZADO',
  'PAGADO',
  'RECIBIDO',
]);
const REJECTED: ReadonlySet<string> = new Set(['RECHAZADO', 'DEVOLUCION', 'RECHAZAD', 'DEVOLUCI']);

const MAX_DAYS_SHOWN_SINGLY = 45;
/** A longer delivery is taken for a wrong date. */
const MAX_DELIVERY_HOURS = 720;
const HOUR_MS = 3_600_000;

/** From the moment at which the order was taken to its delivery; 0 when that isn't known. */
function deliveryHours(order: Pedido): number {
  const { fecha, hora, entregaInfo } = order;
  if (!entregaInfo?.fechaEntrega) return 0;
  // With a separate time of day, the moment is put together from day and time; otherwise the
  // order's date is read as a timestamp itself.
  const taken = hora ? dayAndTimeMillis(dayOf(order), hora) : readTimestampMs(fecha);
  const hours = (readTimestampMs(entregaInfo.fechaEntrega) - taken) / HOUR_MS;
  // An order taken at 08:00 and delivered at 14:00 the next day gives 30. A delivery before the
  // order, one of 720 hours or more, and a date that reads as NaN all fail the test and give 0.
  return hours > 0 && hours < MAX_DELIVERY_HOURS ? hours : 0;
}

function* describeOutcomes(orders: readonly Pedido[]) {
  const byState: Tally = new Map();
  const byReason: Tally = new Map();
  // `timed` counts the deliveries whose hours are known, and only they make the average. Three
  // deliveries of 10, 20 and unknown hours give 30 / 2, shown as "15.0h", and not 30 / 3.
  const delivered = { all: 0, onTime: 0, timed: 0, hours: 0, pesos: 0 };
  let rechazados = 0;
  yield* forEachSliced(orders, (order) => {
    const state = statusCode(order.estado);
    addTo(byState, state);
    if (DELIVERED.has(state)) {
      const hours = deliveryHours(order);
      delivered.all += 1;
      delivered.pesos += plainTotal(order);
      delivered.hours += hours;
      if (hours) delivered.timed += 1;
      // On time means not rescheduled; no dates are compared. A delivered order without delivery
      // information counts as on time too.
      if (!order.entregaInfo?.reprogramado) delivered.onTime += 1;
    } else if (REJECTED.has(state)) {
      rechazados += 1;
      addTo(byReason, order.motivoRechazo || order.entregaInfo?.motivo || 'Sin Motivo');
    }
  });
  // Annulled orders aren't in the rejected set, so the rejection rate adds them: 1 rejected and 2
  // annulled among 20 orders set 3 against 20.
  const anulados = byState.get('ANULADO') ?? 0;
  return {
    pedidos: orders.length,
    pedidosEntregados: delivered.all,
    entregados: delivered.all,
    ventas: delivered.pesos,
    pedidosATiempo: delivered.onTime,
    tasaRechazo: `${percentOfGoal(rechazados + anulados, orders.length)}%`,
    rechazoParcial: byState.get('ENTREGADO_PARCIAL') ?? 0,
    topMotivosDevolucion: highestKey(byReason) ?? 'N/A',
    despachados: byState.get('DESPACHADO') ?? 0,
    pendientes: byState.get('PENDIENTE') ?? 0,
    anulados,
    rechazados,
    tiempoPromedio: delivered.timed ? `${(delivered.hours / delivered.timed).toFixed(1)}h` : 'N/A',
  };
}

function* describeParties(orders: readonly Pedido[], { context, users }: SalesPreparation) {
  const clients = clientsByCode(context.clientes);
  const byRoute: Tally = new Map();
  const bySeller: Tally = new Map();
  const byClient: Tally = new Map();
  const byDeliverer: Tally = new Map();
  yield* forEachSliced(orders, (order) => {
    const deliverer = order.entregaInfo?.entregadorId;
    // Orders without a deliverer are left out, so that a missing id can't come out on top.
    if (deliverer) addTo(byDeliverer, deliverer);
    addTo(byRoute, routeOf(order, clients));
    addTo(bySeller, order.vendedorId || order.userId || 'unknown');
    addTo(byClient, clientKeyOf(order));
  });
  // The default steps in when a tally is empty and has no highest key; the name then reads 'N/A'.
  // An id without a known user is cut to 10 characters.
  const userName = (id = 'N/A') => shownUserName(usersById(users).get(id)) || id.slice(0, 10);
  // Each order adds its route, so the divisor is at least 1 for a group with orders. 5 orders on 2
  // routes give 2.5, rounded to 3.
  return {
    promedioPedidosRuta: Math.round(orders.length / byRoute.size),
    clientesAtendidos: byClient.size,
    zona: highestKey(byRoute),
    topVendedor: userName(highestKey(bySeller)),
    topRepartidor: userName(highestKey(byDeliverer)),
    topCliente: topClientName(byClient, context.clientes),
  };
}

/** Orders delivered or on their way, by day in a short period and by month in a long one. */
export function* deliveryTrendSeries(sales: SalesPreparation): Sliced<ChartSeriesText> {
  // The 1 counts the first day in as well: a difference of 44 days still gives daily points, one
  // of 45 gives months.
  const isDaily = daysBetween(sales.start, sales.end) + 1 <= MAX_DAYS_SHOWN_SINGLY;
  const buckets = yield* groupSliced(
    yield* chartSourceOf(sales).periodOrders(),
    isDaily ? dayOf : monthOf,
  );
  // Orders without a usable date are gathered under the empty key, which has no place on the time
  // axis.
  buckets.delete('');
  const lines: string[] = [];
  for (const [key, orders] of inKeyOrder(buckets)) {
    const detail = {
      ...(yield* describeOutcomes(orders)),
      ...(yield* describeParties(orders, sales)),
    };
    const label = isDaily ? dayLabel(key) : shortMonthLabel(key);
    // 12 delivered, 3 dispatched and 4 pending orders give a point of 15; the pending ones show
    // only in the detail.
    lines.push(seriesLine(label, detail.entregados + detail.despachados, detail));
    yield;
  }
  return lines.join('\n') || EMPTY_SERIES;
}
