import { toFiniteNumber } from '@/core/formatting/numbers';
import { getManifestOrderIds, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { parseLenientAmount } from '@/kpi/engine/metrics/amountReaders';
import {
  addToTally,
  type DeliveryTally,
  emptyTally,
} from '@/kpi/engine/metrics/deliveries/deliveryOutcome';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';

/** Figures of one finished manifest, computed and never stored. Values in pesos. */
export interface ManifestDeliverySummary {
  /** Orders of the route. */
  total: number;
  delivered: number;
  failed: number;
  reenviosConteo: number;
  reenviosValor: number;
  anuladosConteo: number;
  anuladosValor: number;
  perfect: number;
  punctual: number;
  parcialesConteo: number;
  parcialesValor: number;
  devolucionesValor: number;
  /** Packages delivered. */
  piezasTotalesEntregadas: number;
}

type Manifest = Partial<ManifiestoEntrega>;

// Of a figure's names the first that holds a number counts. A stored 0 is one; a text without a number is not.

function firstStoredCount(...values: readonly unknown[]): number {
  return toFiniteNumber(
    values.find((value) => toTrimmedText(value) && Number.isFinite(Number(value))),
  );
}

function firstStoredAmount(...values: readonly unknown[]): number {
  return parseLenientAmount(values.find((value) => /\d/.test(toTrimmedText(value))));
}

const firstPositive = (...figures: readonly number[]) => figures.find((figure) => figure > 0) ?? 0;

/** The number of orders that the manifest states, else the number that it lists. */
export function statedOrderCount(manifest: Manifest, listed: number): number {
  return toFiniteNumber(
    manifest.totalPedidosRuta ?? manifest.pedidosTotales ?? manifest.totalPedidos ?? listed,
  );
}

/** An embedded copy goes before the order of the list; orders that aren't loaded are skipped. */
function tallyOrders(
  manifest: Manifest,
  orderIds: readonly string[],
  ordersById: ReadonlyMap<string, Pedido>,
): DeliveryTally {
  const embedded = compactRecords(manifest.pedidos).filter((entry) => typeof entry === 'object');
  const embeddedById = new Map(
    embedded.map((order) => [firstFilledText(order.id, order.pedidoId, order.pedido_id), order]),
  );
  const orders = orderIds.length
    ? orderIds.map((id) => embeddedById.get(id) ?? ordersById.get(id))
    : embedded;
  const tally = emptyTally();
  for (const order of orders) if (order) addToTally(tally, order);
  return tally;
}

/** What went wrong: each figure is the larger of the one stored at the close and the one that the orders show. */
function reconcileIncidents(stored: Manifest, { count, value }: DeliveryTally) {
  const largerCount = (counted: number, ...names: unknown[]) =>
    Math.max(counted, firstStoredCount(...names));
  const largerValue = (counted: number, ...names: unknown[]) =>
    Math.max(counted, firstStoredAmount(...names));
  const { valorAnulados, valorRechazado, valorRechazos } = stored;
  return {
    reenviosConteo: largerCount(count.resent, stored.reenviosConteo),
    reenviosValor: largerValue(value.resent, stored.reenviosValor, stored.valorReenvios),
    anuladosConteo: largerCount(
      count.rejected,
      stored.anuladosConteo,
      stored.rechazados,
      stored.anulados,
    ),
    anuladosValor: largerValue(
      value.rejected,
      stored.anuladosValor,
      valorAnulados,
      valorRechazado,
      valorRechazos,
    ),
    parcialesConteo: largerCount(
      count.partial,
      stored.parcialesConteo,
      stored.entregadosParcial,
      stored.parciales,
    ),
    parcialesValor: largerValue(value.partial, stored.parcialesValor, stored.valorParciales),
    devolucionesValor: largerValue(
      value.failed,
      stored.devolucionesValor,
      stored.valorDevoluciones,
      valorRechazos,
      valorRechazado,
      valorAnulados,
    ),
  };
}

export function summarizeManifest(
  manifest: Manifest,
  ordersById: ReadonlyMap<string, Pedido>,
): ManifestDeliverySummary {
  const orderIds = getManifestOrderIds(manifest);
  const counted = tallyOrders(manifest, orderIds, ordersById);
  const incidents = reconcileIncidents(manifest, counted);

  const statedTotal = statedOrderCount(manifest, orderIds.length);
  const inFull = toFiniteNumber(
    manifest.entregadosTotal ?? manifest.totalEntregados ?? manifest.pedidosEntregados,
  );
  const inPart = toFiniteNumber(manifest.entregadosParcial ?? manifest.pedidosParciales);
  const effectiveness = firstStoredCount(manifest.efectividadPct, manifest.porcentajeEfectividad);
  const delivered = firstPositive(
    inFull + inPart,
    counted.count.delivered,
    Math.round((statedTotal * effectiveness) / 100),
  );
  const knownFailures = firstPositive(
    incidents.reenviosConteo + incidents.anuladosConteo,
    toFiniteNumber(manifest.noEntregados ?? manifest.reenvios) +
      toFiniteNumber(manifest.rechazados ?? manifest.anulados),
  );
  const total = firstPositive(statedTotal, delivered + knownFailures);
  const perfect = firstPositive(
    counted.count.perfect,
    inFull,
    toFiniteNumber(manifest.perfectasTotal),
  );
  const punctual = firstPositive(
    counted.count.punctual,
    toFiniteNumber(manifest.puntualesTotal),
    delivered,
  );

  return {
    ...incidents,
    total,
    delivered,
    failed: firstPositive(knownFailures, total - delivered),
    perfect: Math.min(delivered, perfect),
    punctual: Math.min(delivered, punctual),
    piezasTotalesEntregadas: toFiniteNumber(manifest.piezasTotalesEntregadas),
  };
}
