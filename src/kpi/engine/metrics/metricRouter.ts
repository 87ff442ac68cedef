import { computeClientPurchaseMetric } from '@/kpi/engine/metrics/clients/clientPurchaseMetrics';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { computeOperationsMetric } from '@/kpi/engine/metrics/operations/operationsMetrics';
import { computeProductMetric } from '@/kpi/engine/metrics/products/productMetrics';
import { computeProviderMetric } from '@/kpi/engine/metrics/providers/providerMetrics';
import { computeSalesMetric } from '@/kpi/engine/metrics/sales/salesMetrics';
import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** Gets the key in lower case; undefined hands it on to the next route. */
type MetricFamily = (metricKey: string, context: KpiContext) => Sliced<MetricResult | undefined>;

/** Tried in this order: single keys stand before the prefix that they share with another family. */
const ROUTES: readonly (readonly [keys: RegExp, family: MetricFamily])[] = [
  [/^prov_/, computeProviderMetric],
  [
    /^cli_|^total_devoluciones$|^ven_(conteo_anulaciones|historico_mensual)$/,
    computeClientPurchaseMetric,
  ],
  [/^prod_/, computeProductMetric],
  [/^ven_(ultimo_feedback|conteo_no_ventas|no_ventas)$|^chart_pdv_/, computeOperationsMetric],
  [/^(chart|ven|fin|inc|meta)_|^ventas_totales$/, computeSalesMetric],
];

/** The key is in lower case. What no route takes is an operations key, or unknown and so 0. */
export function* routeMetric(metricKey: string, context: KpiContext): Sliced<MetricResult> {
  for (const [keys, family] of ROUTES) {
    const result = keys.test(metricKey) ? yield* family(metricKey, context) : undefined;
    if (result !== undefined) return result;
  }
  return yield* computeOperationsMetric(metricKey, context);
}
