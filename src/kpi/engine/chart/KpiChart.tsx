import { memo, useId } from 'react';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { ChartFrame } from '@/kpi/engine/chart/ChartFrame';
import { computeChartFigures } from '@/kpi/engine/chart/chartFigures';
import { ChartModelContext, type KpiChartProps } from '@/kpi/engine/chart/chartModel';
import { dailyBreakdownAvailable } from '@/kpi/engine/chart/chartPeriod';
import { chartPropsEqual } from '@/kpi/engine/chart/chartPropsEqual';
import { readChartSettings } from '@/kpi/engine/chart/chartSettings';
import { displayedPoints, sumUpPeriod } from '@/kpi/engine/chart/displayedPoints';
import { useChartBox } from '@/kpi/engine/chart/useChartBox';
import { type ChosenFilters, useChartControls } from '@/kpi/engine/chart/useChartControls';
import { useChartSelection } from '@/kpi/engine/chart/useChartSelection';

/** A hook of its own, so that neither a selection nor a typed letter works the series out again. */
function useSeries(props: KpiChartProps, filters: ChosenFilters, isScoreChart: boolean) {
  'use memo';
  const { dataPoints, isMoney = false } = props;
  const hasDays = dailyBreakdownAvailable(dataPoints, filters.period.filter, isScoreChart);
  const dailyBreakdown = hasDays && filters.breakdownMode === 'DAILY';
  const points = displayedPoints(dataPoints, { ...filters, dailyBreakdown, isMoney });
  return {
    points,
    hasDays,
    isPeriodTotal: sumUpPeriod(dataPoints, filters, props.kpiField),
    figures: computeChartFigures(points, { ...props, isMoney, isScoreChart, dailyBreakdown }),
    signature: points
      .map((point) => `${point.label}:${point.numericValue}:${point.valueStr}`)
      .join(),
  };
}

/** A series as a chart with type tabs, filters, totals and the details of a chosen point; without a title. */
export const KpiChart = memo(function KpiChart(props: KpiChartProps) {
  const settings = readChartSettings(props);
  const controls = useChartControls(props);
  const series = useSeries(props, controls.applied, settings.isScoreChart);
  const selection = useChartSelection(series.points);
  const { rootRef, measuredWidth } = useChartBox(`${controls.chartType} ${series.signature}`);
  const chartInstanceId = `kpi-chart-${useId().replace(/[^\w-]/g, '')}`;
  const isNarrow = useIsMobile(769);

  return (
    <ChartModelContext
      value={{
        ...settings,
        ...controls,
        ...selection,
        props,
        chartInstanceId,
        isNarrow,
        measuredWidth,
        dailyBreakdownAvailable: series.hasDays,
        displayedPoints: series.points,
        figures: series.figures,
        isPeriodTotal: series.isPeriodTotal,
      }}
    >
      <ChartFrame rootRef={rootRef} />
    </ChartModelContext>
  );
}, chartPropsEqual);
