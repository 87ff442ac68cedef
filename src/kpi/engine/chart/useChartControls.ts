import { useDeferredValue, useState } from 'react';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { KpiChartProps, PanelLimit } from '@/kpi/engine/chart/chartModel';
import {
  type ChartPeriod,
  createChartPeriods,
  type PeriodFilter,
  readPeriodFilter,
} from '@/kpi/engine/chart/chartPeriod';
import { type ChartType, normalizeChartType } from '@/kpi/engine/chart/chartTypes';
import type { ChartLimitMode, ChartSortOrder } from '@/kpi/engine/chart/displayedPoints';
import { ALL_DATES_KEYS } from '@/kpi/engine/chart/seriesTraits';

export interface ChosenFilters {
  limitMode: ChartLimitMode;
  limitN: number;
  sortOrder: ChartSortOrder;
  period: ChartPeriod;
  /** Counts only where a daily breakdown is available. */
  breakdownMode: 'AUTO' | 'DAILY';
}

export type LimitedPanel = 'pareto' | 'mosaic' | 'lollipop' | 'treemap';

/** What the user has chosen; it outlives a change of the chart type. */
export interface ChartControlState {
  chartType: ChartType;
  /** What the controls show. */
  chosen: ChosenFilters;
  /** What the drawing shows: it follows a moment later, so that a control answers at once. */
  applied: ChosenFilters;
  panelLimits: Readonly<Record<LimitedPanel, PanelLimit>>;
  rankingSearchText: string;
  setChartType(type: ChartType): void;
  choose(change: Partial<Omit<ChosenFilters, 'period'>>): void;
  setPeriodFilter(filter: PeriodFilter): void;
  resetFilters(): void;
  setPanelLimit(panel: LimitedPanel, limit: PanelLimit): void;
  setRankingSearchText(text: string): void;
}

const NO_FILTERS = { limitMode: 'all', limitN: 5, sortOrder: null, breakdownMode: 'AUTO' } as const;

function startingFilters({ kpiField, initialLimitN }: KpiChartProps, period: ChartPeriod) {
  const limitN = Math.trunc(toFiniteNumber(initialLimitN));
  const filters: ChosenFilters = { ...NO_FILTERS, period };
  if (limitN < 1) return filters;
  // A history is read in the order of time, which a cut by value would destroy.
  const limitMode: ChartLimitMode = /historico/i.test(kpiField ?? '') ? 'all' : 'topN';
  return { ...filters, limitN, limitMode };
}

export function useChartControls(props: KpiChartProps): ChartControlState {
  const { initialChartType, kpiField } = props;
  const { cardPeriod = 'ALL_TIME', cardDates } = ALL_DATES_KEYS.has(kpiField) ? props : {};
  // Dates that the list lacks stand under "Todo".
  const cardFilter = readPeriodFilter(cardPeriod) ?? 'ALL_TIME';
  const today = useWorkingDate();
  const [makePeriod] = useState(createChartPeriods);
  const periodOf = (next: PeriodFilter) =>
    makePeriod(next, today, next === cardFilter ? cardDates : undefined);
  const [chartType, setChartType] = useState(normalizeChartType(initialChartType));
  const [chosen, setChosen] = useState(() => startingFilters(props, periodOf(cardFilter)));
  const applied = useDeferredValue(chosen);
  const [panelLimits, setPanelLimits] = useState<ChartControlState['panelLimits']>({
    pareto: 20,
    mosaic: 20,
    lollipop: 20,
    treemap: 20,
  });
  const [rankingSearchText, setRankingSearchText] = useState('');

  const { filter } = chosen.period;
  const now = { initialChartType, today, cardFilter, cardDates, kpiField, filter };
  const [seen, setSeen] = useState(now);
  const isOtherType = seen.initialChartType !== initialChartType;
  const isOtherSeries = seen.kpiField !== kpiField || seen.filter !== filter;
  const isOtherPeriod = seen.cardFilter !== cardFilter;
  const hasOtherDates = isOtherPeriod || seen.cardDates !== cardDates || seen.today !== today;
  if (isOtherType || isOtherSeries || hasOtherDates) {
    setSeen(now);
    const shown = isOtherPeriod ? cardFilter : filter;
    if (hasOtherDates) setChosen((before) => ({ ...before, period: periodOf(shown) }));
    if (isOtherType && initialChartType) setChartType(normalizeChartType(initialChartType));
    if (isOtherSeries) setRankingSearchText('');
  }

  return {
    chartType,
    chosen,
    applied,
    panelLimits,
    rankingSearchText,
    setChartType,
    setRankingSearchText,
    choose: (change) => setChosen((before) => ({ ...before, ...change })),
    setPeriodFilter: (next) => {
      const period = periodOf(next);
      setChosen((before) => ({ ...before, period, breakdownMode: 'DAILY' }));
    },
    resetFilters: () => {
      setChartType(normalizeChartType(initialChartType));
      setChosen({ ...NO_FILTERS, period: periodOf('ALL_TIME') });
    },
    setPanelLimit: (panel, limit) => setPanelLimits((before) => ({ ...before, [panel]: limit })),
  };
}
