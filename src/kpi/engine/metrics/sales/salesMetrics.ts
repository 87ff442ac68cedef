/*
 * Answers one sales metric by preparing the shared figures and handing them to the rule found
 * under the lower-case key. Being a generator, it does nothing until it is iterated, so errors
 * from the preparation also surface then and not at the call.
 */
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { DAY_RANKINGS } from '@/kpi/engine/metrics/sales/dayRankings';
import { SALES_FIGURES } from '@/kpi/engine/metrics/sales/salesFigures';
import { SALES_HIGHLIGHTS } from '@/kpi/engine/metrics/sales/salesHighlights';
import { prepareSales, type SalesRules } from '@/kpi/engine/metrics/sales/salesPreparation';
import { CALENDAR_SERIES } from '@/kpi/engine/metrics/series/calendarSeries';
import { clientHistorySeries } from '@/kpi/engine/metrics/series/clientHistorySeries';
import { deliveryTrendSeries } from '@/kpi/engine/metrics/series/deliveryTrendSeries';
import { monthProductsSeries } from '@/kpi/engine/metrics/series/monthProductsSeries';
import { productSeries } from '@/kpi/engine/metrics/series/productSeries';
import { salesHistorySeries } from '@/kpi/engine/metrics/series/salesHistorySeries';
import { segmentSeries } from '@/kpi/engine/metrics/series/segmentSeries';
import { sellerSeries } from '@/kpi/engine/metrics/series/sellerSeries';
import { TOP_LISTS } from '@/kpi/engine/metrics/series/topLists';
import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';

/**
 * Keys must be in lower case, since the lookup uses `sales.key`. A later entry silently replaces
 * an earlier one of the same name, including those from the spread groups.
 */
const RULES: SalesRules<MetricResult> = {
  ...SALES_FIGURES,
  ...DAY_RANKINGS,
  ...SALES_HIGHLIGHTS,
  ...CALENDAR_SERIES,
  ...TOP_LISTS,
  chart_productos_top_mes: monthProductsSeries,
  chart_historico_ventas: salesHistorySeries,
  chart_historico_vendedores: sellerSeries,
  chart_vendedores_ranking: sellerSeries,
  chart_historico_clientes: clientHistorySeries,
  chart_clientes_activos: clientHistorySeries,
  chart_segmentos: segmentSeries,
  chart_clientes_segmentos: segmentSeries,
  chart_historico_productos: productSeries,
  chart_productos_top: productSeries,
  chart_entregas_tendencia: deliveryTrendSeries,
  chart_historico_entregas: deliveryTrendSeries,
};

/** Sales, goals, commissions, salaries, rankings and the "chart_" series. May throw; the engine catches. */
export function* computeSalesMetric(metricKey: string, context: KpiContext): Sliced<MetricResult> {
  const sales = yield* prepareSales(metricKey, context);
  // Without the own-property check, a key such as 'constructor' would find a function inherited
  // from Object.prototype.
  const answer = Object.hasOwn(RULES, sales.key) ? RULES[sales.key]?.(sales) : undefined;
  // An object is taken for a generator and run to its result, so a rule that answers at once must
  // return text or a number. `??` keeps an answer of 0 or "" and turns undefined into 0.
  return typeof answer === 'object' ? yield* answer : (answer ?? 0);
}
