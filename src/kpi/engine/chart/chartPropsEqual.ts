import type { KpiChartProps } from '@/kpi/engine/chart/chartModel';

const STYLES_THAT_COUNT = ['pointerEvents', 'height', 'zoom'] as const;

/** Whether a chart may keep its drawing: a new list of points redraws it, also one with equal contents. */
export function chartPropsEqual(previous: KpiChartProps, next: KpiChartProps): boolean {
  const before: Record<string, unknown> = { ...previous, contentStyle: null };
  const after: Record<string, unknown> = { ...next, contentStyle: null };
  return (
    Object.keys({ ...before, ...after }).every((name) => Object.is(before[name], after[name])) &&
    STYLES_THAT_COUNT.every((name) => previous.contentStyle?.[name] === next.contentStyle?.[name])
  );
}
