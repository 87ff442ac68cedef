export type KpiGridSpan = 1 | 2 | 3 | 4;

/** The first of the four steps that holds the width. */
function stepOf(width: number, step: number): KpiGridSpan {
  if (!(width > step)) return 1;
  if (width <= 2 * step) return 2;
  return width <= 3 * step ? 3 : 4;
}

/** Columns of four, from a stored width. The chart builder reads numeric texts by a rule of its own. */
export function normalizeGridSpan(value: unknown): KpiGridSpan {
  // Older definitions hold a percentage of the row.
  if (typeof value === 'number') return stepOf(value, value <= 4 ? 1 : 25);
  if (typeof value !== 'string') return 1;
  const text = value.trim().toLowerCase();
  if (text === 'full') return 4;
  if (text.endsWith('%')) return stepOf(Number(text.slice(0, -1)), 25);
  return Number(text) <= 4 ? stepOf(Number(text), 1) : 1;
}
