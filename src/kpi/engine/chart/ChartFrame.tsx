/*
 * Puts the chosen drawing between the toolbar and a line of totals, and adds the detail panel for
 * a selected point. All figures and switches come from the chart model, so the component needs one
 * to be available; its only prop is the ref to the outer element.
 */
import { EyeOff } from 'lucide-react';
import type { ReactNode, Ref } from 'react';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { ChartControls } from '@/kpi/engine/chart/ChartControls';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import type { ChartType } from '@/kpi/engine/chart/chartTypes';
import { ChartDetailPanel } from '@/kpi/engine/chart/detail/ChartDetailPanel';
import { IntensityMosaicPanel } from '@/kpi/engine/chart/panels/IntensityMosaicPanel';
import { LollipopRankingPanel } from '@/kpi/engine/chart/panels/LollipopRankingPanel';
import { ParetoPanel } from '@/kpi/engine/chart/panels/ParetoPanel';
import { SimpleListTable } from '@/kpi/engine/chart/panels/SimpleListTable';
import { ColumnPlot } from '@/kpi/engine/chart/plots/ColumnPlot';
import { DonutChart } from '@/kpi/engine/chart/plots/DonutChart';
import { HorizontalBarChart } from '@/kpi/engine/chart/plots/HorizontalBarChart';
import { LinePlot } from '@/kpi/engine/chart/plots/LinePlot';
import { TreemapChart } from '@/kpi/engine/chart/plots/TreemapChart';
import styles from './ChartFrame.module.css';

/**
 * The Record type demands an entry for each ChartType. The elements are made once and get no data
 * as props. The three LinePlot entries need their keys: without them React would keep one instance
 * when switching from line to area, along with its state.
 */
const DRAWINGS: Readonly<Record<ChartType, ReactNode>> = {
  bar: <ColumnPlot />,
  horizontal: <HorizontalBarChart />,
  line: <LinePlot key="line" />,
  area: <LinePlot key="area" />,
  spline: <LinePlot key="spline" />,
  donut: <DonutChart />,
  simplelist: <SimpleListTable />,
  pareto: <ParetoPanel />,
  heatmap: <IntensityMosaicPanel />,
  producttrend: <LollipopRankingPanel />,
  treemap: <TreemapChart />,
  hidden: (
    <p className={styles.hidden}>
      <EyeOff aria-hidden="true" />
      Gráfico oculto
    </p>
  ),
};

export interface ChartFrameProps {
  /** The element that the chart measures and animates. */
  rootRef: Ref<HTMLDivElement>;
}

/** Controls, drawing, totals and detail panel of the chart around it. */
export function ChartFrame({ rootRef }: ChartFrameProps) {
  const chart = useChartModel();
  const { figures, isScoreChart, isPeriodTotal, selectedPoint } = chart;
  // Used only for charts that aren't score charts, as those show an average under their own
  // caption.
  const totalCaption = isPeriodTotal ? 'Total Periodo' : 'Total de los mostrados';
  // A score chart adds the number of visible points. Others add an average only while a limit is
  // applied, so with 'all' the total stands alone. The detail panel needs both its switch and a
  // selected point.
  return (
    <div ref={rootRef} className={styles.frame} style={chart.contentStyleWithZoom}>
      {chart.showControls ? <ChartControls /> : null}
      {DRAWINGS[chart.chartType]}
      <p className={styles.totals}>
        <span>{isScoreChart ? 'Promedio Periodo' : totalCaption}</span>
        <strong>{figures.formatChartValue(figures.footerValue)}</strong>
        {isScoreChart ? (
          <small>Hitos visibles: {formatDecimal(chart.displayedPoints.length)}</small>
        ) : null}
        {!isScoreChart && chart.applied.limitMode !== 'all' ? (
          <small>Promedio: {figures.formatChartValue(figures.chartAverage, true)}</small>
        ) : null}
      </p>
      {chart.showDetailPanel && selectedPoint ? <ChartDetailPanel point={selectedPoint} /> : null}
    </div>
  );
}
