/*
 * Works out what a manifest has come to: orders done, money collected by method, incidents,
 * discounts and the span of deliveries. Each of the manifest's own orders is first judged, which
 * fixes its incident type and its amounts, and the totals are then sums over those judgements.
 * Once the manifest is FINALIZADO, the figures stored on it take precedence, and the orders fill
 * in where nothing was stored. Nothing is written back, so the result follows its three inputs.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { getManifestOrderIds, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { LineaEntregada, Pedido } from '@/core/records/orderRecord';
import { readTimestampMillis } from '@/core/time/timestamps';
import { parseAmount } from '@/dispatch/delivery-rules/deliveryValues';
import {
  getIncidentTypeInManifest,
  type IncidentType,
} from '@/dispatch/delivery-rules/incidentType';
import type { PartialDeliveryDetails } from '@/dispatch/delivery-rules/usePartialDeliveryDetails';
import type { IncidentFigure } from '@/dispatch/history/manifestCardFigures';
import {
  computeOrderValue,
  isHandedOver,
  type ManifestOrders,
  readPaidAmount,
  sumDeliveryLines,
  sumOf,
} from '@/dispatch/history/manifestOrders';
import { manifestPayTotal } from '@/dispatch/pay-schemes/payRules';

/** What a run has come to so far; amounts in pesos. */
export interface ManifestMovement {
  /** Orders that the manifest lists. */
  listed: number;
  /**
   * Counted over all orders found, including those that have since moved to another run.
   */
  completed: number;
  /** Completed orders, whole percent. */
  progress: number;
  /**
   * The stored total of a closed run when there is one, otherwise the sum of what each own order
   * collected.
   */
  recaudo: number;
  /**
   * With the transfers this can come to less than the total collected, because a payment with an
   * unknown or absent method belongs to neither.
   */
  efectivo: number;
  transferencia: number;
  pago: number;
  /**
   * Counts partial deliveries too.
   */
  delivered: IncidentFigure;
  resent: IncidentFigure;
  annulled: IncidentFigure;
  /**
   * Its value is the part not handed over, unlike the other incidents, which carry the full value
   * of their orders.
   */
  partial: IncidentFigure;
  valorOriginal: number;
  /**
   * The value of resends and annulments plus the undelivered part of partial deliveries.
   */
  descuentos: number;
  ordersValue: number;
  /** Milliseconds; 0 before the first delivery. */
  firstDelivery: number;
  lastDelivery: number;
}

type PartialDetails = PartialDeliveryDetails['partialDetails'];
type PaymentMethod = 'EFECTIVO' | 'TRANSFERENCIA';

/** One order as this run left it, pesos. */
interface JudgedOrder {
  order: Pedido;
  type: IncidentType;
  value: number;
  /** Of a partial delivery: what was asked for and not handed over. */
  undelivered: number;
  /**
   * Never below 0, nor above what the order was worth or, in a partial delivery, what was asked
   * for.
   */
  collected: number;
}

const clamp = (amount: number, most: number) => Math.max(0, Math.min(amount, most));

/**
 * Resent and annulled orders collect nothing. An order without an incident collects its recorded
 * payment up to its value, or the full value when no payment is recorded: a value of 20,000
 * without a payment counts as 20,000.
 */
function judge(order: Pedido, manifestId: string, details: PartialDetails): JudgedOrder {
  const type = getIncidentTypeInManifest(order, manifestId);
  const value = computeOrderValue(order);
  const paid = readPaidAmount(order);
  if (type === 'REENVIO' || type === 'ANULADO') {
    return { order, type, value, undelivered: 0, collected: 0 };
  }
  if (type === 'NINGUNO') {
    return { order, type, value, undelivered: 0, collected: clamp(paid > 0 ? paid : value, value) };
  }
  // The separately loaded details come first; when they are absent or empty, the lines stored on
  // the order are used.
  const recorded = details[order.id]?.items;
  const lines: readonly LineaEntregada[] =
    (recorded?.length ? recorded : order.registroEntrega?.items) ?? [];
  const asked = sumDeliveryLines(lines, 'cantidadSolicitada');
  // Without priced lines the order's value stands in for what was asked, and the recorded payment
  // for what was handed over. With 50,000 asked and 30,000 handed over, 30,000 is collected and
  // 20,000 undelivered. The two parts always add up to the amount requested.
  const requested = asked > 0 ? asked : value;
  const handedOver = sumDeliveryLines(lines, 'cantidadEntregada');
  const collected = clamp(handedOver > 0 ? handedOver : paid, requested);
  return { order, type, value, undelivered: requested - collected, collected };
}

/**
 * Gives the share of an order's collected money that came in by one method. The method's text is
 * trimmed and put in upper case first, so "transferencia " counts as a transfer.
 */
function collectedBy(method: PaymentMethod, { order, collected }: JudgedOrder): number {
  const payment = order.registroEntrega?.recaudo;
  const usedMethod = String(payment?.metodo ?? '')
    .trim()
    .toUpperCase();
  if (usedMethod !== 'MIXTO') return usedMethod === method ? collected : 0;
  const cash = parseAmount(payment?.montoEfectivo ?? payment?.desglose?.efectivo);
  const transfer = parseAmount(payment?.montoTransferencia ?? payment?.desglose?.transferencia);
  // When a mixed payment records one part, the other is the remainder: 100,000 collected with
  // 60,000 in cash leaves 40,000 as transfer. With neither part recorded, both methods get 0.
  const [own, other] = method === 'EFECTIVO' ? [cash, transfer] : [transfer, cash];
  if (own > 0) return Math.min(collected, own);
  return other > 0 ? Math.max(0, collected - other) : 0;
}

/** The incidents as the close has stored them, or as the orders tell them. */
function readIncidents(manifest: ManifiestoEntrega, judged: readonly JudgedOrder[]) {
  const ofType = (type: IncidentType) => judged.filter((entry) => entry.type === type);
  const [partial, resent, annulled] = [ofType('PARCIAL'), ofType('REENVIO'), ofType('ANULADO')];
  const discount = sumOf(partial, ({ undelivered }) => undelivered);
  const { reenviosConteo, anuladosConteo, parcialesConteo } = manifest;
  // One defined count, even 0, shows that the close stored its incidents; the counts left
  // undefined are then read as 0 and not recounted from the orders.
  const isStored = [reenviosConteo, anuladosConteo, parcialesConteo].some(
    (count) => count !== undefined,
  );
  if (manifest.estado === 'FINALIZADO' && isStored) {
    return {
      deliveredCount: toFiniteNumber(manifest.entregadosTotal),
      resent: { count: reenviosConteo ?? 0, value: toFiniteNumber(manifest.reenviosValor) },
      annulled: { count: anuladosConteo ?? 0, value: toFiniteNumber(manifest.anuladosValor) },
      partial: {
        count: parcialesConteo ?? 0,
        value: toFiniteNumber(manifest.parcialesDescuento ?? discount),
      },
    };
  }
  const figure = (entries: readonly JudgedOrder[]) => ({
    count: entries.length,
    value: sumOf(entries, ({ value }) => value),
  });
  // Partial deliveries are left out of this count, because the caller adds them to it.
  return {
    deliveredCount: ofType('NINGUNO').filter(({ order, type }) => isHandedOver(order, type)).length,
    resent: figure(resent),
    annulled: figure(annulled),
    partial: { count: partial.length, value: discount },
  };
}

export function computeManifestMovement(
  manifest: ManifiestoEntrega,
  { found, own }: ManifestOrders,
  details: PartialDetails,
): ManifestMovement {
  const listed = getManifestOrderIds(manifest).length;
  // Amounts are judged over the own orders, while completion below looks at all found. An order
  // delivered on another run thus moves the progress without adding money here.
  const judged = own.map((order) => judge(order, manifest.id, details));
  const completed = found.filter((order) =>
    isHandedOver(order, getIncidentTypeInManifest(order, manifest.id)),
  ).length;

  const isClosed = manifest.estado === 'FINALIZADO';
  const { recaudoTotal, recaudoEfectivoTotal, recaudoTransferenciaTotal } = manifest;
  const collectedOf = ({ collected }: JudgedOrder) => collected;
  const recaudo =
    isClosed && recaudoTotal !== undefined ? parseAmount(recaudoTotal) : sumOf(judged, collectedOf);
  // The cash and transfer totals are taken together: if either is stored, the missing one reads as
  // 0. Mixing a stored part with one summed from the orders could exceed the total.
  const isSplitStored =
    isClosed && (recaudoEfectivoTotal !== undefined || recaudoTransferenciaTotal !== undefined);
  const splitBy = (method: PaymentMethod, stored: number | undefined) =>
    isSplitStored ? parseAmount(stored) : sumOf(judged, (entry) => collectedBy(method, entry));

  const { deliveredCount, ...incidents } = readIncidents(manifest, judged);
  const { resent, annulled, partial } = incidents;
  // Drops orders without a usable delivery time, which would otherwise pull the first delivery
  // down to 0.
  const deliveries = own
    .map(({ entregaInfo }) => readTimestampMillis(entregaInfo?.fechaEntrega))
    .filter((millis) => millis > 0);
  return {
    listed,
    completed,
    progress: listed ? Math.min(100, Math.round((completed / listed) * 100)) : 0,
    recaudo,
    efectivo: splitBy('EFECTIVO', recaudoEfectivoTotal),
    transferencia: splitBy('TRANSFERENCIA', recaudoTransferenciaTotal),
    pago: manifestPayTotal(manifest),
    delivered: {
      count: deliveredCount + partial.count,
      value: isClosed
        ? recaudo
        : sumOf(
            judged.filter(({ order, type }) => isHandedOver(order, type)),
            collectedOf,
          ),
    },
    ...incidents,
    valorOriginal: toFiniteNumber(manifest.totalValorOriginal ?? manifest.totalValorDeclarado),
    descuentos: resent.value + annulled.value + partial.value,
    ordersValue: sumOf(own, ({ total }) => toFiniteNumber(total)),
    firstDelivery: deliveries.length ? Math.min(...deliveries) : 0,
    lastDelivery: Math.max(0, ...deliveries),
  };
}
