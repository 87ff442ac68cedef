import type { ComponentProps } from 'react';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';

/** A row or a card that opens its point, and closes it again. */
export function PointButton({
  point,
  ...button
}: { point: ChartPoint } & ComponentProps<'button'>) {
  const { selectedPoint, selectPoint } = useChartModel();
  return (
    <button
      type="button"
      aria-pressed={selectedPoint?.label === point.label}
      onClick={() => selectPoint(point)}
      {...button}
    />
  );
}
