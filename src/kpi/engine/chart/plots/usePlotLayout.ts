/*
 * Feeds the chart model's points, axis and on-screen width to layoutPlot, with labels shortened by
 * the caller's function before their width is estimated.
 */
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { layoutPlot, type PlotLayout } from '@/kpi/engine/chart/plots/plotLayout';

export function usePlotLayout(shortenLabel: (label: string) => string): PlotLayout {
  const { displayedPoints, figures, measuredWidth, zoom } = useChartModel();
  return layoutPlot({
    labels: displayedPoints.map(({ label }) => shortenLabel(label)),
    axisMax: figures.axisMax,
    axisValueLabel: figures.axisValueLabel,
    screenWidth: measuredWidth * zoom,
  });
}
