/*
 * Turns a number into the grouped digits of a text field and back.
 */
import { formatCount } from '@/core/formatting/numberFormats';

/** 35000000 gives "35.000.000", 0 gives "0", a missing value "". Decimals are rounded. */
export function formatWholeNumberInput(value: unknown): string {
  const text = typeof value === 'number' ? String(Math.round(value)) : String(value || '');
  const digits = text.replace(/\D/g, '');
  return digits && formatCount(Number(digits));
}

/** "35.000.000" gives 35000000, "" gives 0. */
export function parseWholeNumberInput(text: string): number {
  // Text that still isn't a number, such as "12a", gives NaN and so 0.
  return Number(text.replace(/[.,]/g, '')) || 0;
}
