import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import {
  getManifestOrderIds,
  type ManifiestoEntrega,
  type RegistroRastreo,
} from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeStatusCode } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { eventMillis } from '@/deliverer/reports/logistics/trackingEvents';

/** What the reports know of an order's money, pesos. */
export interface OrderCollectionInfo {
  monto: number;
  metodo: string;
  estado: string;
  total: number;
}

/** Texts hold rounded numbers with a point as separator. */
export interface DeliveryKpiSummary {
  totalManifiestos: number;
  entregasFinalizadas: number;
  totalPedidosGestionados: number;
  pedidosFallidos: number;
  /** Percent, like `efectividadPromedio` and `porcentajeSatisfaccion`. */
  tasaFalla: string;
  efectividadPromedio: string;
  /** Pesos. */
  totalRecaudo: number;
  totalRecaudoEfectivo: number;
  totalRecaudoTransferencia: number;
  /** 1 to 5. */
  npsPromedio: string;
  porcentajeSatisfaccion: string;
  tiempoPromedioHoras: string;
}

export type OrderInfo = ReadonlyMap<string, OrderCollectionInfo>;

/** States of an order that brought no money. */
const UNPAID_STATES = new Set(['ANULADO', 'NO_ENTREGADO', 'RECHAZADO']);

export const PARTIAL_MILESTONES = ['DEVOLUCION_PARCIAL', 'ENTREGADO_PARCIAL', 'PARCIAL'];

const SCORES = new Map<string, number>([
  ['FINALIZADO', 1],
  ...PARTIAL_MILESTONES.map((milestone) => [milestone, 0.5] as const),
  ...['ENTREGA_FALLIDA', ...UNPAID_STATES].map((milestone) => [milestone, 0] as const),
]);

const HOUR = 3_600_000;

/** A few milestones stand on all events. */
const codeOf = readOnce(normalizeStatusCode);

const mean = (values: readonly number[]) =>
  values.length ? values.reduce((sum, value) => sum + value) / values.length : 0;

const percentText = (part: number, whole: number) => (whole ? (part / whole) * 100 : 0).toFixed(1);

/** By order id, for the orders that the manifests and events name. */
export function collectOrderCollectionInfo(
  orders: readonly Pedido[],
  manifests: readonly ManifiestoEntrega[],
  events: readonly RegistroRastreo[],
): OrderInfo {
  const ids = new Set(manifests.flatMap((manifest) => getManifestOrderIds(manifest)));
  for (const { pedidoId } of events) ids.add(toTrimmedText(pedidoId));
  const info = new Map<string, OrderCollectionInfo>();
  for (const order of orders) {
    if (!ids.has(order.id)) continue;
    const recaudo = order.registroEntrega?.recaudo;
    info.set(order.id, {
      monto: toFiniteNumber(recaudo?.monto ?? order.montoRecaudado),
      metodo: recaudo?.metodo ?? order.recaudoMetodo ?? 'NO_PAGO',
      estado: order.estado ?? '',
      total: toFiniteNumber(
        order.total ?? order.totalFactura ?? order.totalPedido ?? order.valorTotal,
      ),
    });
  }
  return info;
}

function collectedByManifests(closed: readonly ManifiestoEntrega[]) {
  const money = { totalRecaudo: 0, totalRecaudoEfectivo: 0, totalRecaudoTransferencia: 0 };
  for (const manifest of closed) {
    const cash = toFiniteNumber(manifest.recaudoEfectivoTotal ?? manifest.recaudoEfectivo);
    const transfer = toFiniteNumber(
      manifest.recaudoTransferenciaTotal ?? manifest.recaudoTransferencia,
    );
    money.totalRecaudo += toFiniteNumber(manifest.recaudoTotal ?? cash + transfer);
    money.totalRecaudoEfectivo += cash;
    money.totalRecaudoTransferencia += transfer;
  }
  return money;
}

/** A mixed payment counts as cash here. */
function collectedByOrders(manifests: readonly ManifiestoEntrega[], orderInfo: OrderInfo) {
  const money = collectedByManifests([]);
  for (const id of new Set(manifests.flatMap((manifest) => getManifestOrderIds(manifest)))) {
    const order = orderInfo.get(id);
    if (!order || order.monto <= 0 || UNPAID_STATES.has(codeOf(order.estado))) continue;
    const isTransfer = codeOf(order.metodo).includes('TRANSFER');
    money.totalRecaudo += order.monto;
    money[isTransfer ? 'totalRecaudoTransferencia' : 'totalRecaudoEfectivo'] += order.monto;
  }
  return money;
}

/** For each order that was handled, the score of its best event. */
function orderScores(events: readonly RegistroRastreo[]): number[] {
  const best = new Map<string, number>();
  for (const { pedidoId, hito } of events) {
    const id = toTrimmedText(pedidoId);
    const score = SCORES.get(codeOf(hito));
    if (id && score !== undefined) best.set(id, Math.max(score, best.get(id) ?? 0));
  }
  return [...best.values()];
}

/** For each order delivered in the range, from its assignment, or else from its first event. */
function hoursToDeliver(
  rangeEvents: readonly RegistroRastreo[],
  allEvents: readonly RegistroRastreo[],
): number[] {
  const trips = new Map<string, { delivered: number; assigned: number; first: number }>();
  for (const event of rangeEvents) {
    const id = toTrimmedText(event.pedidoId);
    if (!id || codeOf(event.hito) !== 'FINALIZADO') continue;
    const delivered = Math.max(eventMillis(event), trips.get(id)?.delivered ?? 0);
    trips.set(id, { delivered, assigned: Infinity, first: Infinity });
  }
  for (const event of allEvents) {
    const trip = trips.get(toTrimmedText(event.pedidoId));
    if (!trip) continue;
    const millis = eventMillis(event) || Infinity;
    trip.first = Math.min(trip.first, millis);
    if (codeOf(event.hito) === 'ASIGNADO_ENTREGADOR')
      trip.assigned = Math.min(trip.assigned, millis);
  }
  return [...trips.values()]
    .map(
      ({ delivered, assigned, first }) =>
        (delivered - (assigned < Infinity ? assigned : first)) / HOUR,
    )
    .filter((hours) => hours > 0);
}

/** `allEvents` reach back further: an order may have been assigned before the range. */
export function computeDeliveryKpis(
  rangeEvents: readonly RegistroRastreo[],
  allEvents: readonly RegistroRastreo[],
  rangeManifests: readonly ManifiestoEntrega[],
  orderInfo: OrderInfo,
): DeliveryKpiSummary {
  const closed = rangeManifests.filter(({ estado }) => codeOf(estado) === 'FINALIZADO');
  const booked = collectedByManifests(closed);
  const closedEffectiveness = closed
    .map(({ porcentajeEfectividad, efectividadPct }) =>
      Number(porcentajeEfectividad ?? efectividadPct),
    )
    .filter(Number.isFinite)
    .map((percent) => Math.min(100, Math.max(0, percent)));
  const scores = orderScores(rangeEvents);
  const failed = scores.filter((score) => score === 0).length;
  const ratings = rangeEvents
    .filter(({ hito }) => hito === 'FINALIZADO')
    .map(({ npsScore }) => toFiniteNumber(npsScore))
    .filter((rating) => rating >= 1 && rating <= 5);

  return {
    ...(booked.totalRecaudo <= 0 && orderInfo.size > 0
      ? collectedByOrders(rangeManifests, orderInfo)
      : booked),
    totalManifiestos: rangeManifests.length,
    entregasFinalizadas: scores.filter((score) => score === 1).length,
    totalPedidosGestionados: scores.length,
    pedidosFallidos: failed,
    tasaFalla: percentText(failed, scores.length),
    efectividadPromedio: (closedEffectiveness.length
      ? mean(closedEffectiveness)
      : mean(scores) * 100
    ).toFixed(1),
    npsPromedio: mean(ratings).toFixed(1),
    porcentajeSatisfaccion: percentText(
      ratings.filter((rating) => rating >= 4).length,
      ratings.length,
    ),
    tiempoPromedioHoras: mean(hoursToDeliver(rangeEvents, allEvents)).toFixed(2),
  };
}
