import type { ChartPoint, ChartPointDetail } from '@/kpi/engine/chart/chartPoint';

export const aPoint = (
  label: string,
  numericValue: number,
  ...details: ChartPointDetail[]
): ChartPoint => ({
  label,
  numericValue,
  valueStr: String(numericValue),
  ...(details.length ? { details } : {}),
});
