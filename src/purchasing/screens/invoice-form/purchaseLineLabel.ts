import { stripAccents } from '@/core/text/foldText';

/** Letters and digits alone, in lower case and without accents. */
export const toComparisonKey = (text = ''): string =>
  stripAccents(text)
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '');

/** What the product field shows: the text, with name and presentation each named once. */
export function purchaseLineLabel(text: string, name?: string, presentation?: string): string {
  const base = (text || name || '').trim();
  const packaging = presentation?.trim();
  if (!packaging) return base;
  const key = toComparisonKey(packaging);
  const parts = base
    .split('•')
    .map((part) => part.trim())
    .filter(Boolean);
  while (parts.length > 1 && parts.slice(-2).every((part) => toComparisonKey(part) === key)) {
    parts.pop();
  }
  const joined = parts.join(' • ') || base;
  return toComparisonKey(joined).includes(key) ? joined : `${joined} • ${packaging}`;
}
