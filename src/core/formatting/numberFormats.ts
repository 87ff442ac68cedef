const DECIMAL = new Intl.NumberFormat('es-CO', { maximumFractionDigits: 1 });

const COUNT = new Intl.NumberFormat('es-CO');

const COMPACT_UNITS = [
  [1e12, 'T'],
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'k'],
] as const;

/** es-CO, grouped, with up to three decimals: "12.345". */
export function formatCount(value: number): string {
  return COUNT.format(value);
}

/** As `formatCount`, in the device's language. */
export function formatDeviceCount(value: number): string {
  return value.toLocaleString();
}

/** es-CO, at most one decimal: "1.234,5". */
export function formatDecimal(value: number): string {
  return DECIMAL.format(value);
}

/** "1.5k", "2M", "3B", "1T"; numbers below 1000 as they are. */
export function formatCompactNumber(value: number): string {
  for (const [size, letter] of COMPACT_UNITS) {
    if (value >= size) return `${(value / size).toFixed(1).replace('.0', '')}${letter}`;
  }
  return String(value);
}
