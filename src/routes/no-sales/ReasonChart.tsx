import { lazy, Suspense } from 'react';
import type { RankedEntry } from '@/routes/no-sales/noSaleSummary';
import { LoadingRows } from '@/shell/controls/LoadingRows';

const [load] = Object.values(
  import.meta.glob<Pick<typeof import('@/kpi/engine/chart/KpiChart'), 'KpiChart'>>(
    '/src/kpi/engine/chart/KpiChart.tsx',
  ),
);
const KpiChart = load ? lazy(async () => ({ default: (await load()).KpiChart })) : null;

/** Whether the indicators' chart is part of this build. */
export const hasReasonChart = KpiChart !== null;

export function ReasonChart({ ranking }: { ranking: readonly RankedEntry[] }) {
  const points = ranking.map(({ label, count }) => ({
    label,
    valueStr: String(count),
    numericValue: count,
  }));
  if (!KpiChart) return null;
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
