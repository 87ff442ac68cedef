import { daysBetween, readCalendarDate } from '@/core/calendar/calendarDates';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';

export type AggregateMode = 'BEST_KEY' | 'WORST_KEY' | 'PARETO_COUNT' | 'RANKING_LIST';

interface KeySum {
  label: string;
  sum: number;
}

const PARETO_SHARE = 0.8;
const RANKING_LENGTH = 5;

/** Largest sum first; equal sums in the order in which their keys appeared. */
function sumByKey(
  rows: readonly object[],
  keyField: string,
  valueField: string,
  labelField?: string,
): KeySum[] {
  const sums = new Map<string, KeySum>();
  for (const row of rows) {
    const key = String(Reflect.get(row, keyField) || 'N/A');
    const label = labelField && Reflect.get(row, labelField);
    sums.set(key, {
      label: String(label || key),
      sum: (sums.get(key)?.sum ?? 0) + toFiniteNumber(Reflect.get(row, valueField)),
    });
  }
  return [...sums.values()].sort((a, b) => b.sum - a.sum);
}

/** How many of the largest sums make up 80 % of the total. */
function countPareto(sums: readonly KeySum[]): number {
  const total = sums.reduce((whole, { sum }) => whole + sum, 0);
  if (!total) return 0;
  let reached = 0;
  const last = sums.findIndex(({ sum }) => {
    reached += sum;
    return reached >= total * PARETO_SHARE;
  });
  return last < 0 ? sums.length : last + 1;
}

/** Sums `valueField` by `keyField`; a number for PARETO_COUNT, a text for the other modes, 0 for an unknown mode. */
export function aggregateByKey(
  rows: readonly object[],
  keyField: string,
  valueField: string,
  mode: AggregateMode | (string & {}),
  labelField?: string,
): number | string {
  const sums = sumByKey(rows, keyField, valueField, labelField);
  const [best] = sums;
  const worst = sums.at(-1);
  if (!best || !worst) return mode.includes('VAL') ? 0 : 'Sin datos';
  switch (mode) {
    case 'BEST_KEY':
      return `${best.label} - ${formatCOP(best.sum)}`;
    case 'WORST_KEY':
      return `${worst.label} - ${formatCOP(worst.sum)}`;
    case 'PARETO_COUNT':
      return countPareto(sums);
    case 'RANKING_LIST':
      return sums
        .slice(0, RANKING_LENGTH)
        .map(({ label, sum }, place) => `${place + 1}. ${label} (${formatCOP(sum)})`)
        .join('\n');
    default:
      return 0;
  }
}

/** Orders without a readable date are left out. */
export function averageDaysBetweenOrders(
  orders: readonly { fecha?: unknown; createdAt?: unknown }[],
): number {
  const dates = orders
    .map(({ fecha, createdAt }) => readCalendarDate(fecha) || readCalendarDate(createdAt))
    .filter((date) => Date.parse(date))
    .sort();
  const [first] = dates;
  const last = dates.at(-1);
  return first && last && dates.length > 1 ? daysBetween(first, last) / (dates.length - 1) : 0;
}

type PackagedProduct = { sku: string; presentacion?: string };

/** Units in one package by SKU; only products with more than one. */
const indexPackageSizes = rememberForList((products: readonly PackagedProduct[]) => {
  const sizes = new Map<string, number>();
  for (const { sku, presentacion } of products) {
    if (!sizes.has(sku)) sizes.set(sku, Number(/\d+/.exec(String(presentacion ?? ''))?.[0] ?? 1));
  }
  return sizes;
});

/** Units divided by the number in the product's presentation, added up and rounded up once. */
export function countPackages(
  lines: readonly { sku: string; qty?: number; unidades?: number }[],
  products: readonly PackagedProduct[],
): number {
  const sizes = indexPackageSizes(products);
  const packages = lines.reduce((count, { sku, qty, unidades }) => {
    const units = toFiniteNumber(qty ?? unidades);
    return count + units / Math.max(sizes.get(sku) ?? 1, 1);
  }, 0);
  // Fractions that make up whole packages may add up to a hair more.
  return Math.ceil(packages - 1e-9);
}
