/*
 * Draws a series value as a chart whose code is loaded on first use. While the points or the
 * chart's code are on their way, loading rows stand in, and a series without real points ends in a
 * line of text before the chart is asked for.
 */
import { lazy, Suspense } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { chartPropsOf } from '@/kpi/engine/card/seriesCharts';
import { useSeriesPoints } from '@/kpi/engine/card/useSeriesPoints';

/**
 * lazy expects a module with a default export, and KpiChart is a named one.
 */
const fetchChart = async () => ({
  default: (await import('@/kpi/engine/chart/KpiChart')).KpiChart,
});
/**
 * Must stay at module level: made during a render, it would be a new component type each time and
 * the chart would remount.
 */
const KpiChart = lazy(fetchChart);

/** What a series says in place of its points when it has none. */
const EMPTY_SERIES_LABELS = ['Sin datos', 'Sin gastos'];

export function SeriesChart({ view }: CardViewProps) {
  const points = useSeriesPoints(String(view.val), view.kpi.fieldKey);
  if (!points) return <LoadingRows />;
  const [first, second] = points;
  if (!first) return <p className={shared.noData}>Sin datos</p>;
  // A sole "Sin gastos" with 0 is a message; the same label with an amount, or followed by a
  // second point, is drawn.
  if (!second && !first.numericValue && EMPTY_SERIES_LABELS.includes(first.label)) {
    return <p className={shared.noData}>{first.label}</p>;
  }
  return (
    <SectionErrorBoundary name={view.kpi.label}>
      <Suspense fallback={<LoadingRows />}>
        <KpiChart dataPoints={points} {...chartPropsOf(view)} />
      </Suspense>
    </SectionErrorBoundary>
  );
}
