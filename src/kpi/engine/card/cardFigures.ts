import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { clamp } from '@/core/functions/clamp';

/** Pesos for "CURRENCY", "12.3%" for "PERCENTAGE", else a plain figure. */
export function formatFigure(value: number, type: string | undefined): string {
  if (type === 'CURRENCY') return formatCOP(value);
  return type === 'PERCENTAGE' ? `${value.toFixed(1)}%` : formatDecimal(value);
}

export const wholePercentText = (percent: number): string => `${Math.round(percent)}%`;

/** Not limited; 0 without a whole. Multiplying first keeps round shares round, which the thresholds rely on. */
export const percentOf = (part: number, whole: number): number =>
  whole > 0 ? (part * 100) / whole : 0;

/** What a bar or an arc can show. */
export const toBarPercent = (percent: number): number => clamp(percent, 0, 100);
