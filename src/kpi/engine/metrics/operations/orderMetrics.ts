/*
 * Counts the period's orders by state, projects them to the end of the period and relates packages
 * to working hours. Each rule picks the shared order list that fits its question, then counts it
 * or hands it to the histogram. Working days follow the context's own calendar, with special
 * treatment for a period without a start.
 */
import { GLOBAL_START } from '@/core/calendar/periods';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { type MetricTable, sizeOf } from '@/kpi/engine/metrics/operations/metricTable';
import {
  periodDays,
  workingDaysBetween,
  workingDaysLeft,
  workingDaysOfAllTime,
} from '@/kpi/engine/metrics/operations/periodDays';
import { periodHistogramSeries } from '@/kpi/engine/metrics/operations/periodHistogram';
import { periodPackages } from '@/kpi/engine/metrics/operations/periodPackages';
import { DELIVERED_STATES } from '@/kpi/engine/metrics/operations/workingSets';
import { ratio } from '@/kpi/engine/metrics/ratios';
import { filterSliced } from '@/kpi/engine/metrics/slicedMetric';
import { statusCode } from '@/kpi/engine/metrics/statusCode';

const HOURS_A_DAY = 8;
const USUAL_WORKING_DAYS = 24;

/** The count so far, at the same pace over all working days of the period. */
function projectOverWorkingDays(count: number, context: KpiContext): number {
  // The order of the checks matters: a finished or open-ended period keeps its real count, and one
  // that has not begun gives 0.
  const { today, start, end } = periodDays(context);
  if (context.startDate === GLOBAL_START || today >= end) return count;
  if (today < start) return 0;
  const givenDays = toFiniteNumber(context.workingDays);
  // Days given on the card replace only the total; the days gone by still come from the calendar.
  // With 4 orders, 22 days and 8 gone by, the answer is 11.
  const allDays = givenDays > 0 ? givenDays : workingDaysBetween(start, end, context);
  return allDays ? ratio(count * allDays, workingDaysBetween(start, today, context)) : count;
}

export const ORDER_METRICS: MetricTable = {
  sys_ciclo_comercial: (_sets, context) => workingDaysLeft(context),
  op_pedidos_total: (sets) => sizeOf(sets.periodOrders()),
  *op_pedidos_proyectados(sets, context) {
    return projectOverWorkingDays(yield* sizeOf(sets.uncancelledOrders()), context);
  },
  log_pedidos_preparados: (sets) => sizeOf(sets.dispatchedOrders()),
  log_total_bultos: periodPackages,
  *log_productividad_hora(sets, context) {
    const ofAllTime = yield* workingDaysOfAllTime(sets.orders, context);
    // Dates of an ordinary period are not counted here: without days on the card it takes 24, or
    // 192 hours.
    const days = ofAllTime || context.workingDays || USUAL_WORKING_DAYS;
    return ratio(yield* periodPackages(sets), HOURS_A_DAY * days);
  },
  *cli_historico_activos(sets, context) {
    return yield* periodHistogramSeries(yield* sets.effectiveOrders(), context, 'clienteId');
  },
  *des_historico_entregas(sets, context) {
    // States are compared by their code, so "Facturado" counts as delivered too.
    const delivered = yield* filterSliced(yield* sets.periodOrders(), ({ estado }) =>
      DELIVERED_STATES.has(statusCode(estado)),
    );
    return yield* periodHistogramSeries(delivered, context);
  },
};
