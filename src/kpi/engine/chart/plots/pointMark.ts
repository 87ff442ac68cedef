import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';

/** Makes a shape stand for its point. The keyboard reaches points through the lists, whose rows are buttons. */
export const pointMark = (point: ChartPoint, select: (point: ChartPoint) => void) => ({
  role: 'button',
  'aria-label': point.label,
  onClick: () => select(point),
});
