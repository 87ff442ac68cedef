import { lazy, Suspense } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { chartPropsOf } from '@/kpi/engine/card/seriesCharts';
import { useSeriesPoints } from '@/kpi/engine/card/useSeriesPoints';

const fetchChart = async () => ({
  default: (await import('@/kpi/engine/chart/KpiChart')).KpiChart,
});
const KpiChart = lazy(fetchChart);

export function SeriesChart({ view }: CardViewProps) {
  const points = useSeriesPoints(String(view.val), view.kpi.fieldKey);
  if (!points) return <LoadingRows />;
  if (points.length === 0) return <p className={shared.noData}>Sin datos</p>;
  return (
    <SectionErrorBoundary name={view.kpi.label}>
      <Suspense fallback={<LoadingRows />}>
        <KpiChart dataPoints={points} {...chartPropsOf(view)} />
      </Suspense>
    </SectionErrorBoundary>
  );
}
