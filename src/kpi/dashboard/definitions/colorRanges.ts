import type { KpiColorRange } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** The value takes the card's colour, or that of a range: by per cent of the goal or by the value itself. */
export type KpiColorMode = 'FIXED' | 'PERCENTAGE' | 'VALUE';

const KPI_PERCENT_COLOR_RANGES: readonly KpiColorRange[] = [
  { id: 'pct-0', min: 0, color: '#ef4444' },
  { id: 'pct-40', min: 40, color: '#eab308' },
  { id: 'pct-60', min: 60, color: '#f97316' },
  { id: 'pct-80', min: 80, color: '#4ade80' },
  { id: 'pct-100', min: 100, color: '#16a34a' },
];

const KPI_VALUE_COLOR_RANGES: readonly KpiColorRange[] = [
  { id: 'val-0', min: 0, color: '#ef4444' },
  { id: 'val-100k', min: 100000, color: '#f59e0b' },
  { id: 'val-500k', min: 500000, color: '#3b82f6' },
  { id: 'val-1000k', min: 1000000, color: '#10b981' },
];

/** "FIXED" for anything unknown. */
export function normalizeColorMode(value: unknown): KpiColorMode {
  const mode = String(value).toUpperCase();
  return mode === 'PERCENTAGE' || mode === 'VALUE' ? mode : 'FIXED';
}

/** Fresh copies at every call. */
export function defaultColorRanges(mode: string): KpiColorRange[] {
  const ranges = mode === 'VALUE' ? KPI_VALUE_COLOR_RANGES : KPI_PERCENT_COLOR_RANGES;
  return ranges.map((range) => ({ ...range }));
}
