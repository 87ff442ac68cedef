import { toFiniteNumber } from '@/core/formatting/numbers';

/** "$ 1.234,56" is 1234.56, "1.234" is 1234, "12.5" is 12.5; 0 when unreadable. */
export function parseOrderAmount(value: unknown): number {
  if (typeof value === 'number') return toFiniteNumber(value);
  const text = String(value ?? '').replace(/[$\s]/g, '');
  const pointsGroupThousands = /,|\..*\.|\.[^.]{3}$/.test(text);
  const plain = pointsGroupThousands ? text.replaceAll('.', '') : text;
  return toFiniteNumber(Number.parseFloat(plain.replaceAll(',', '.')));
}

/** The separator that stands before the decimals; none when all of them group thousands. */
function decimalMarkOf(text: string): string | undefined {
  const separators = text.replace(/[^.,]/g, '');
  const last = separators.at(-1);
  if (!last) return undefined;
  const following = text.length - text.lastIndexOf(last) - 1;
  if (separators.length === 1) return following === 3 ? undefined : last;
  const hasBothKinds = separators.includes('.') && separators.includes(',');
  return hasBothKinds && (following === 1 || following === 2) ? last : undefined;
}

/** "1.234,56" and "1,234.56" are 1234.56, "1,234" is 1234, "12,5" is 12.5; 0 when unreadable. */
export function parseLenientAmount(value: unknown): number {
  if (typeof value === 'number') return toFiniteNumber(value);
  if (!value) return 0;
  const text = String(value).replace(/[^\d.,-]/g, '');
  const mark = decimalMarkOf(text);
  return toFiniteNumber(text.replace(/[.,]/g, (separator) => (separator === mark ? '.' : '')));
}
