/** The value as a number when that is finite, else the fallback (0 when not given); "" and null give 0. */
export function toFiniteNumber(value: unknown, fallback = 0): number {
  const number = Number(value);
  return Number.isFinite(number) ? number : fallback;
}
