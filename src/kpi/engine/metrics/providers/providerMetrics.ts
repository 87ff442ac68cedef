/*
 * Answers the provider indicators from the expenses of a period. `computeProviderMetric` selects
 * the expenses and looks for the key among the series first, which need nothing else; only for a
 * figure does it also fetch the period before and gather the totals, accounts and days into one
 * `Spending`. Figures are plain functions of that object, while series are generators that write
 * lines of label, amount and the expenses behind it. Both read amounts through `expenseAmount`,
 * apart from the newest expense, whose `monto` is given as stored.
 */
import { daysBetween, todayLocalISODate, toISODateString } from '@/core/calendar/calendarDates';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import {
  comparableName,
  expenseAmount,
  expenseDay,
  previousPeriod,
  providerExpenses,
} from '@/kpi/engine/metrics/providers/providerExpenses';
import {
  groupSliced,
  highestKey,
  inKeyOrder,
  ranked,
  tallySliced,
} from '@/kpi/engine/metrics/sales/tallies';
import {
  type ChartSeriesText,
  seriesLine,
  writeSeries,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { type Sliced, sumSliced } from '@/kpi/engine/metrics/slicedMetric';

type Expenses = readonly GastoGeneral[];

/** A provider's expenses of the period and of the one before it. Amounts in pesos. */
interface Spending {
  expenses: Expenses;
  total: number;
  previous: Expenses;
  previousTotal: number;
  byAccount: ReadonlyMap<string, number>;
  /** The days with an expense, oldest first. */
  days: readonly string[];
  /** Of the period, YYYY-MM-DD; today when it has none. */
  lastDay: string;
}

const NO_EXPENSES = 'Sin gastos';
const EMPTY_SERIES = seriesLine(NO_EXPENSES, 0, []);
const SHOWN_LARGEST = 10;

const accountOf = (expense: GastoGeneral) => expense.cuentaContable || 'Sin cuenta';

/**
 * `toSorted` makes a copy, which matters because the list of expenses is shared with the other
 * steps. Equal amounts keep their order in the list.
 */
const largestFirst = (expenses: Expenses) =>
  expenses.toSorted((a, b) => expenseAmount(b) - expenseAmount(a));

/**
 * Dates are compared as text, time included. Only a later one replaces the newest so far, so the
 * first of equals wins; an empty list gives `undefined`.
 */
const newestOf = ([first, ...rest]: Expenses) =>
  first &&
  rest.reduce((newest, expense) => (expense.fecha > newest.fecha ? expense : newest), first);

/** Sums by label, largest first, each with its expenses as detail. */
export function* groupExpensesSeries(
  expenses: Expenses,
  labelOf: (expense: GastoGeneral) => string | undefined,
): Sliced<ChartSeriesText> {
  // Groups and sums must use the same label, blank ones filled in alike, or `groups.get(label)`
  // would miss the details of a sum.
  const filledLabelOf = (expense: GastoGeneral) => labelOf(expense) || 'Sin especificar';
  const groups = yield* groupSliced(expenses, filledLabelOf);
  const sums = yield* tallySliced(expenses, filledLabelOf, expenseAmount);
  return yield* writeSeries(
    ranked(sums),
    ([label, sum]) => seriesLine(label, sum, groups.get(label)),
    EMPTY_SERIES,
  );
}

const FIGURES: Record<string, (spending: Spending) => MetricResult> = {
  prov_gastos_total: ({ total }) => total,
  prov_gastos_cantidad: ({ expenses }) => expenses.length,
  prov_gasto_promedio: ({ total, expenses }) => expenses.length && total / expenses.length,
  // From 600 to 900 is 300 * 100 / 600 = 50 per cent. With nothing spent before there is no base
  // to divide by, so any positive total counts as 100.
  prov_variacion_periodo({ total, previousTotal }) {
    if (previousTotal > 0) return ((total - previousTotal) * 100) / previousTotal;
    return total > 0 ? 100 : 0;
  },
  // The mean gap between days with an expense, however many each has: 10-03, 10-10 and 10-24 give
  // 21 / 2 = 10.5. A single day makes 0 / 0, which `|| 0` turns into 0.
  prov_frecuencia_dias: ({ days }) =>
    daysBetween(days[0] ?? '', days.at(-1) ?? '') / (days.length - 1) || 0,
  // Without an end date the last day is today, and an expense dated later would give a negative
  // count; it is held at 0. `|| 0` sits inside because `Math.max` passes NaN through.
  prov_dias_ultimo_gasto: ({ days, lastDay }) =>
    Math.max(0, daysBetween(days.at(-1) ?? '', lastDay) || 0),
  // The check of `total` also covers an empty list, for which `Math.max()` would be -Infinity.
  prov_concentracion_cuenta: ({ byAccount, total }) =>
    total && (Math.max(...byAccount.values()) * 100) / total,
  prov_gasto_maximo: ({ expenses }) => largestFirst(expenses).map(expenseAmount)[0] ?? 0,
  prov_gasto_minimo: ({ expenses }) => largestFirst(expenses).map(expenseAmount).at(-1) ?? 0,
  // Accounts that differ only in accents, case or repeated blanks count as one, and expenses
  // without an account add none. `byAccount` differs on both: it keeps names as written and has
  // "Sin cuenta".
  prov_cuentas_cantidad: ({ expenses }) =>
    new Set(expenses.map(({ cuentaContable }) => comparableName(cuentaContable)).filter(Boolean))
      .size,
  prov_ultimo_gasto: ({ expenses }) => newestOf(expenses)?.monto || 0,
  prov_ultima_fecha: ({ expenses }) => newestOf(expenses)?.fecha || NO_EXPENSES,
  prov_top_cuenta: ({ byAccount }) => highestKey(byAccount) ?? NO_EXPENSES,
  prov_comparacion_periodos: ({ expenses, total, previous, previousTotal }) =>
    `${seriesLine('Período actual', total, expenses)}\n${seriesLine('Período anterior', previousTotal, previous)}`,
};

const groupedBy =
  (labelOf: (expense: GastoGeneral) => string | undefined) => (expenses: Expenses) =>
    groupExpensesSeries(expenses, labelOf);

const SERIES: Record<string, (expenses: Expenses) => Sliced<ChartSeriesText>> = {
  prov_gastos_por_dia: groupedBy(expenseDay),
  prov_gastos_por_mes: groupedBy((expense) => expenseDay(expense).slice(0, 7)),
  prov_gastos_por_cuenta: groupedBy(({ cuentaContable }) => cuentaContable),
  prov_gastos_por_billetera: groupedBy(({ wallet }) => wallet || 'COSTOS'),
  prov_gastos_por_responsable: groupedBy(
    ({ creadoPorNombre }) => creadoPorNombre || 'Sin responsable',
  ),
  *prov_gasto_acumulado(expenses) {
    let total = 0;
    // Adds to the running total as a side effect, so it must be called once for each day and from
    // the oldest on: 450, 150 and 300 become 450, 600 and 900.
    const lineOf = ([day, ofDay]: [string, Expenses]) => {
      for (const expense of ofDay) total += expenseAmount(expense);
      return seriesLine(day, total, ofDay);
    };
    return yield* writeSeries(
      inKeyOrder(yield* groupSliced(expenses, expenseDay)),
      lineOf,
      EMPTY_SERIES,
    );
  },
  prov_gastos_mayores: (expenses) =>
    writeSeries(
      largestFirst(expenses).slice(0, SHOWN_LARGEST),
      (expense) =>
        seriesLine(`${expenseDay(expense)} · ${accountOf(expense)}`, expenseAmount(expense), [
          expense,
        ]),
      EMPTY_SERIES,
    ),
};

/** The "prov_" keys, in lower case; undefined for any other. */
export function* computeProviderMetric(
  metricKey: string,
  context: KpiContext,
): Sliced<MetricResult | undefined> {
  if (!metricKey.startsWith('prov_')) return undefined;
  const period = { start: context.startDate ?? '', end: context.endDate ?? '' };
  const expenses = yield* providerExpenses(context, period);
  const series = SERIES[metricKey];
  if (series) return yield* series(expenses);

  const before = previousPeriod(period);
  // All time and periods with an unreadable date have none before them; the empty list then makes
  // the previous total 0.
  const previous = before ? yield* providerExpenses(context, before) : [];
  const spending: Spending = {
    expenses,
    total: yield* sumSliced(expenses, expenseAmount),
    previous,
    previousTotal: yield* sumSliced(previous, expenseAmount),
    byAccount: yield* tallySliced(expenses, accountOf, expenseAmount),
    days: [...(yield* groupSliced(expenses, expenseDay)).keys()].sort(),
    lastDay: toISODateString(period.end) || todayLocalISODate(),
  };
  // A "prov_" key found in neither table gives 0, while `undefined` is kept for keys of other
  // kinds.
  return FIGURES[metricKey]?.(spending) ?? 0;
}
