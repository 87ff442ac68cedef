/*
 * Counts visits and no-sales, and finds the usual gap between visits and the share of interactions
 * that end in a sale. Most rules use the visits that were made; the no-sale count takes the whole
 * period's.
 */
import { daysBetween, readCalendarDate } from '@/core/calendar/calendarDates';
import { countInteractions } from '@/kpi/engine/metrics/operations/interactions';
import {
  type MetricRule,
  type MetricTable,
  sizeOf,
} from '@/kpi/engine/metrics/operations/metricTable';
import { periodHistogramSeries } from '@/kpi/engine/metrics/operations/periodHistogram';
import type { OperationsWorkingSets } from '@/kpi/engine/metrics/operations/workingSets';
import { percentShare, ratio } from '@/kpi/engine/metrics/ratios';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** The gaps add up to the days from the first visit to the last, so nothing needs sorting. */
function* daysBetweenVisits(sets: OperationsWorkingSets): Sliced<number> {
  // Seven visits from 1 to 10 March have six gaps over 9 days, or 1.5 days each. Visits without a
  // readable date are left out of the count too, or they would add gaps.
  let [first, last, visits] = ['', '', 0];
  yield* forEachSliced(yield* sets.madeVisits(), ({ fecha, createdAt }) => {
    const day = readCalendarDate(fecha) || readCalendarDate(createdAt);
    if (!day) return;
    visits += 1;
    // An empty text sorts before any day, so the first day needs its own check and the last does
    // not.
    if (!first || day < first) first = day;
    if (day > last) last = day;
  });
  return ratio(daysBetween(first, last), visits - 1);
}

const noSaleCount: MetricRule = (sets) => sizeOf(sets.noSaleVisits());

export const VISIT_METRICS: MetricTable = {
  ven_conteo_no_ventas: noSaleCount,
  ven_no_ventas: noSaleCount,
  op_ciclo_visita: daysBetweenVisits,
  *op_visitas_total(sets) {
    return (yield* countInteractions(sets)).all;
  },
  *op_tasa_efectividad(sets) {
    const { withSale, all } = yield* countInteractions(sets);
    return percentShare(withSale, all);
  },
  *op_historico_visitas(sets, context) {
    return yield* periodHistogramSeries(yield* sets.madeVisits(), context);
  },
};
