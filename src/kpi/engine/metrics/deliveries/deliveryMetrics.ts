import type { Pedido } from '@/core/records/orderRecord';
import {
  addToTally,
  type DeliveryOutcome,
  type DeliveryTally,
  emptyTally,
} from '@/kpi/engine/metrics/deliveries/deliveryOutcome';
import {
  type ManifestDeliverySummary,
  statedOrderCount,
} from '@/kpi/engine/metrics/deliveries/manifestSummary';
import { finishedManifests, manifestTotals } from '@/kpi/engine/metrics/deliveries/manifestTotals';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import {
  answerFromTable,
  type MetricRule,
  type MetricTable,
  sizeOf,
} from '@/kpi/engine/metrics/operations/metricTable';
import { periodPackages } from '@/kpi/engine/metrics/operations/periodPackages';
import type { OperationsWorkingSets } from '@/kpi/engine/metrics/operations/workingSets';
import { percentShare, ratio } from '@/kpi/engine/metrics/ratios';
import {
  forEachSliced,
  rememberSliced,
  type Sliced,
  sumSliced,
} from '@/kpi/engine/metrics/slicedMetric';

type OrdersRule = (sets: OperationsWorkingSets) => Sliced<number>;

const tallyOf = rememberSliced(function* (orders: readonly Pedido[]): Sliced<DeliveryTally> {
  const tally = emptyTally();
  yield* forEachSliced(orders, (order) => addToTally(tally, order));
  return tally;
});

const periodCount = (outcome: DeliveryOutcome): OrdersRule =>
  function* (sets) {
    return (yield* tallyOf(yield* sets.periodOrders())).count[outcome];
  };

const periodValue = (outcome: keyof DeliveryTally['value']): OrdersRule =>
  function* (sets) {
    return (yield* tallyOf(yield* sets.periodOrders())).value[outcome];
  };

const dispatchedCount = (outcome: DeliveryOutcome): OrdersRule =>
  function* (sets) {
    return (yield* tallyOf(yield* sets.dispatchedOrders())).count[outcome];
  };

/** Per cent of the dispatched orders, or of those among them with the outcome `among`. */
const dispatchedShare = (outcome: DeliveryOutcome, among?: DeliveryOutcome): OrdersRule =>
  function* (sets) {
    const orders = yield* sets.dispatchedOrders();
    const { count } = yield* tallyOf(orders);
    return percentShare(count[outcome], among ? count[among] : orders.length);
  };

function* packagesPerOrder(sets: OperationsWorkingSets): Sliced<number> {
  return ratio(yield* periodPackages(sets), yield* sizeOf(sets.periodOrders()));
}

/** The orders answer when no manifest of the period has data, or `fromManifests` finds nothing in them. */
const manifestsElseOrders = (
  fromManifests: (totals: ManifestDeliverySummary) => number | undefined,
  fromOrders: OrdersRule,
): MetricRule =>
  function* (sets, context) {
    const totals = yield* manifestTotals(context, sets.allOrders);
    return (totals && fromManifests(totals)) ?? (yield* fromOrders(sets));
  };

const DELIVERY_METRICS: MetricTable = {
  des_pedidos_entregados: manifestsElseOrders(
    ({ delivered }) => delivered,
    dispatchedCount('delivered'),
  ),
  des_conteo_perfectas: manifestsElseOrders(({ perfect }) => perfect, dispatchedCount('perfect')),
  des_entrega_perfecta: manifestsElseOrders(
    ({ perfect, total }) => (total > 0 ? percentShare(perfect, total) : undefined),
    dispatchedShare('perfect'),
  ),
  des_conteo_puntuales: manifestsElseOrders(
    ({ punctual }) => punctual,
    dispatchedCount('punctual'),
  ),
  des_puntualidad: manifestsElseOrders(
    ({ punctual, delivered }) => percentShare(punctual, delivered),
    dispatchedShare('punctual', 'delivered'),
  ),
  des_reenvio_count: manifestsElseOrders(
    ({ reenviosConteo }) => reenviosConteo,
    periodCount('resent'),
  ),
  des_reenvio_pct: manifestsElseOrders(
    ({ reenviosConteo, total }) => percentShare(reenviosConteo, total),
    dispatchedShare('resent'),
  ),
  des_parciales_count: manifestsElseOrders(
    ({ parcialesConteo }) => parcialesConteo,
    periodCount('partial'),
  ),
  des_parciales_pct: manifestsElseOrders(
    ({ parcialesConteo, total }) => percentShare(parcialesConteo, total),
    dispatchedShare('partial'),
  ),
  des_parciales_valor: manifestsElseOrders(
    ({ parcialesValor }) => parcialesValor,
    periodValue('partial'),
  ),
  des_bultos_promedio: manifestsElseOrders(
    ({ piezasTotalesEntregadas: packages, delivered }) =>
      packages > 0 && delivered > 0 ? packages / delivered : undefined,
    packagesPerOrder,
  ),

  // An order can be cancelled without ever being on a manifest, so these always go by the orders.
  des_tasa_rechazo: dispatchedShare('cancelled'),
  des_anulados_estado_count: periodCount('cancelled'),
  des_total_devoluciones: periodCount('cancelled'),
  des_anulados_estado_valor: periodValue('cancelled'),
  des_valor_devoluciones: periodValue('cancelled'),

  *des_total_pedidos_manifiesto(_sets, context) {
    return yield* sumSliced(yield* finishedManifests(context), (manifest) =>
      statedOrderCount(
        manifest,
        Array.isArray(manifest.pedidosIds) ? manifest.pedidosIds.length : 0,
      ),
    );
  },
};

/** The figures of deliveries; undefined for any other key. */
export function computeDeliveryMetric(
  metricKey: string,
  context: KpiContext,
  sets: OperationsWorkingSets,
): Sliced<MetricResult | undefined> {
  return answerFromTable(DELIVERY_METRICS, metricKey, context, sets);
}
