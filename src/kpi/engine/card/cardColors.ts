/*
 * Picks the colours that pass judgement on a figure. metricColor applies fixed rules to a few
 * metrics and rangeColor the ranges stored in a definition. Both return null when they have no
 * say, which lets buildCardView fall back from the range to the metric and then to the theme.
 */
import { isHexColor } from '@/kpi/dashboard/definitions/hexColors';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

export const SIGNAL = { green: '#10b981', amber: '#f59e0b', red: '#ef4444' } as const;

export const PERFECT_DELIVERY_KEY = 'des_entrega_perfecta';

const LOWER_IS_BETTER = new Set([
  'des_tasa_rechazo',
  'des_total_devoluciones',
  'cli_total_devoluciones',
  'ven_conteo_anulaciones',
]);

export const isLowerBetter = (fieldKey: string): boolean => LOWER_IS_BETTER.has(fieldKey);

/** The verdict of the metrics that have one; null for all others. */
export function metricColor(fieldKey: string, value: number, target: number): string | null {
  // Each threshold belongs to the better colour: 90 is green and 75 is amber.
  if (fieldKey === PERFECT_DELIVERY_KEY) {
    if (value >= 90) return SIGNAL.green;
    return value >= 75 ? SIGNAL.amber : SIGNAL.red;
  }
  if (!isLowerBetter(fieldKey)) return null;
  // Reaching the limit exactly is still green. Without a limit, a figure above 0 is amber and not
  // red.
  if (target > 0) return value > target ? SIGNAL.red : SIGNAL.green;
  return value > 0 ? SIGNAL.amber : SIGNAL.green;
}

/** The colour of the definition's highest range that the card reaches; null when none applies. */
export function rangeColor(
  { dynamicColorMode, dynamicColorRanges }: SysKpiDefinition,
  figures: { barPercent: number; value: number },
): string | null {
  const mode = String(dynamicColorMode).toUpperCase();
  if ((mode !== 'PERCENTAGE' && mode !== 'VALUE') || !Array.isArray(dynamicColorRanges))
    return null;
  const figure = mode === 'VALUE' ? figures.value : figures.barPercent;
  // The colour test must come before the destructuring, which would throw on a null entry. min
  // goes before threshold, and a range with neither starts at 0. filter returns a new array, so
  // sorting leaves the definition's own list in its order.
  const reached = dynamicColorRanges
    .filter((range) => isHexColor(range?.color))
    .map(({ min, threshold, color }) => ({ from: Number(min ?? threshold ?? 0), color }))
    .filter(({ from }) => Number.isFinite(from) && from <= figure)
    .sort((a, b) => a.from - b.from);
  // The sort is stable, so of two ranges with the same start the one listed later wins.
  return reached.at(-1)?.color ?? null;
}
