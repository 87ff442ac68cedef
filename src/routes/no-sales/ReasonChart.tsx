import { lazy, Suspense } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import type { RankedEntry } from '@/routes/no-sales/noSaleSummary';

const KpiChart = lazy(async () => ({
  default: (await import('@/kpi/engine/chart/KpiChart')).KpiChart,
}));

export function ReasonChart({ ranking }: { ranking: readonly RankedEntry[] }) {
  const points = ranking.map(({ label, count }) => ({
    label,
    valueStr: String(count),
    numericValue: count,
  }));
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">Desglose por Motivo</h2>
      </header>
      <div className="card-content">
        <Suspense fallback={<LoadingRows />}>
          <KpiChart
            dataPoints={points}
            baseColor="#dc2626"
            initialChartType="bar"
            isMoney={false}
          />
        </Suspense>
      </div>
    </section>
  );
}
