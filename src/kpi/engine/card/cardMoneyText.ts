const NUMBER_RUNS = /-?\d[\d.,]*/g;

/** Points always separate thousands; the comma is the decimal mark. */
const readColombianNumber = (text: string) => Number(text.replaceAll('.', '').replace(',', '.'));

/**
 * The last amount of a text: "Norte - $ 2.500,50" is 2500.5; 0 when there is none.
 * The metrics' reader of the same name takes a whole text.
 */
export function parseMoneyText(value: unknown): number {
  const text = String(value || '');
  const lastRun = text.includes('$') ? text.match(NUMBER_RUNS)?.at(-1) : undefined;
  return readColombianNumber(lastRun ?? text.replace(/[$\s]/g, '')) || 0;
}
