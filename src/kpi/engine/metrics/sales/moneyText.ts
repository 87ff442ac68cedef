/**
 * The whole text as one amount: "$ 1.234,5" is 1234.5, "12.5" is 125; 0 when unreadable.
 * The cards' reader of the same name takes the last amount of a text.
 */
export function parseMoneyText(value: unknown): number {
  if (typeof value === 'number') return Number.isFinite(value) ? value : 0;
  if (!value) return 0;
  const digits = String(value)
    .replace(/[$\s.]/g, '')
    .replace(',', '.');
  return Number.parseFloat(digits) || 0;
}
