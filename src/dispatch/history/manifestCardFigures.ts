import { toFiniteNumber } from '@/core/formatting/numbers';
import {
  type CostosDeViaje,
  getManifestOrderIds,
  type ManifiestoEntrega,
} from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { parseAmount } from '@/dispatch/delivery-rules/deliveryValues';
import {
  getIncidentTypeInManifest,
  type IncidentType,
  isOrderShownInManifest,
} from '@/dispatch/delivery-rules/incidentType';
import {
  computeOrderValue,
  getManifestOrders,
  isHandedOver,
  readPaidAmount,
  sumDeliveryLines,
  sumOf,
} from '@/dispatch/history/manifestOrders';
import { manifestPayTotal } from '@/dispatch/pay-schemes/payRules';

/** Orders of one kind of incident. */
export interface IncidentFigure {
  count: number;
  /** Pesos. */
  value: number;
}

/** Amounts in pesos. */
export interface ManifestCardFigures {
  /** Orders that ever stood on the manifest. */
  traza: number;
  /** Orders that still count. */
  counted: number;
  delivered: number;
  annulled: IncidentFigure;
  resent: IncidentFigure;
  /** The value that was not delivered. */
  partial: IncidentFigure;
  recaudo: number;
  /** The deliverer's pay. */
  pago: number;
  gasolina: number;
  peajes: number;
}

function undeliveredValue(order: Pedido): number {
  const lines = order.registroEntrega?.items;
  if (!lines?.length) return Math.max(0, computeOrderValue(order) - readPaidAmount(order));
  const requested = sumDeliveryLines(lines, 'cantidadSolicitada');
  const delivered = sumDeliveryLines(lines, 'cantidadEntregada');
  return Math.max(0, (requested > 0 ? requested : computeOrderValue(order)) - delivered);
}

/** An order that is still on the road counts in full. */
function collectedValue(order: Pedido, type: IncidentType): number {
  if (type === 'ANULADO' || type === 'REENVIO') return 0;
  const value = computeOrderValue(order);
  if (type === 'NINGUNO') {
    const paid = parseAmount(order.registroEntrega?.recaudo?.monto);
    return paid > 0 ? paid : value;
  }
  const paid = readPaidAmount(order);
  const lines = order.registroEntrega?.items;
  if (!lines?.length) return Math.min(value, paid);
  const delivered = sumDeliveryLines(lines, 'cantidadEntregada');
  return Math.max(0, Math.min(value, delivered, paid > 0 ? paid : delivered));
}

/** `travel`: what is booked for a closed run; without it, and until the close, the manifest's own figures stand. */
export function computeManifestCardFigures(
  manifest: ManifiestoEntrega,
  ordersById: ReadonlyMap<string, Pedido>,
  travel?: CostosDeViaje,
): ManifestCardFigures {
  const ids = getManifestOrderIds(manifest);
  const own = getManifestOrders(manifest, ordersById).own.map((order) => ({
    order,
    type: getIncidentTypeInManifest(order, manifest.id),
  }));
  const ordersOf = (type: IncidentType) =>
    own.filter((entry) => entry.type === type).map(({ order }) => order);
  const isClosed = manifest.estado === 'FINALIZADO';
  const figure = (
    orders: readonly Pedido[],
    worthOf: (order: Pedido) => number,
    stored: { count?: number; value?: number },
  ): IncidentFigure => ({
    count: stored.count ?? orders.length,
    value: toFiniteNumber((isClosed ? stored.value : undefined) ?? sumOf(orders, worthOf)),
  });
  const isCounted = (id: string) => {
    const order = ordersById.get(id);
    return !order || isOrderShownInManifest(order, manifest.id);
  };

  const stored = Number(manifest.recaudoTotal ?? Number.NaN);
  const collected = own.length
    ? sumOf(own, ({ order, type }) => collectedValue(order, type))
    : toFiniteNumber(manifest.recaudoTotal);
  return {
    traza: ids.length,
    counted: ids.filter(isCounted).length,
    delivered: own.filter(({ order, type }) => isHandedOver(order, type)).length,
    annulled: figure(ordersOf('ANULADO'), computeOrderValue, {
      count: manifest.anuladosConteo,
      value: manifest.anuladosValor,
    }),
    resent: figure(ordersOf('REENVIO'), computeOrderValue, {
      count: manifest.reenviosConteo,
      value: manifest.reenviosValor,
    }),
    partial: figure(ordersOf('PARCIAL'), undeliveredValue, {
      count: manifest.parcialesConteo,
      value: manifest.parcialesDescuento,
    }),
    recaudo: isClosed && Number.isFinite(stored) ? stored : collected,
    pago: manifestPayTotal(manifest),
    gasolina: toFiniteNumber(isClosed && travel ? travel.gasolina : manifest.gastoGasolina),
    peajes: toFiniteNumber(isClosed && travel ? travel.peajes : manifest.costoPeajes),
  };
}
