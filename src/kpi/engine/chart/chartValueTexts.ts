import { toFiniteNumber } from '@/core/formatting/numbers';

/** Stands where there is nothing to name. */
export const NONE = 'N/A';

/** At most one decimal, after a full stop. */
export function formatScoreNumber(value: unknown): string {
  const score = toFiniteNumber(value);
  return score.toFixed(Number.isInteger(score) ? 0 : 1);
}

/** "85/100". */
export const formatScoreOf100 = (value: unknown): string => `${formatScoreNumber(value)}/100`;

/** "85 pts"; "85" when `withUnit` is false. */
export const formatScore = (value: unknown, withUnit = true): string =>
  `${formatScoreNumber(value)}${withUnit ? ' pts' : ''}`;

/** "12.5%". */
export const formatShare = (perCent: number): string => `${toFiniteNumber(perCent).toFixed(1)}%`;

/** "$1.4M", "$250k". */
export function formatAxisAmount(value: number): string {
  if (value >= 1e9) return `$${(value / 1e9).toFixed(1)}B`;
  if (value >= 1e6) return `$${(value / 1e6).toFixed(1)}M`;
  return value >= 1e3 ? `$${(value / 1e3).toFixed(0)}k` : `$${value.toFixed(0)}`;
}
