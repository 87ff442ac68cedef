import { toFiniteNumber } from '@/core/formatting/numbers';

/** Rounded to hundredths, halves upward; 0 for what isn't a number. */
export function roundToCents(value: unknown): number {
  return Math.floor(toFiniteNumber(value) * 100 + 0.5) / 100;
}
