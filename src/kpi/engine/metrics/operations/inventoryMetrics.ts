/*
 * Works out stock figures from the product list: its value, how many products run low, the share
 * that is in stock and the days that it will last. Most of the rules only go over the products;
 * the days figure also needs the period's orders, since it sets the stock at cost against the cost
 * of what was sold. Where a cost is lacking, both sides estimate it from a price by the same
 * share, so they stay comparable.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import { getLineUnits } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { PriceEntry, Producto } from '@/core/records/producto';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import type { MetricTable } from '@/kpi/engine/metrics/operations/metricTable';
import {
  workingDaysBetween,
  workingDaysOfAllTime,
} from '@/kpi/engine/metrics/operations/periodDays';
import type { OperationsWorkingSets } from '@/kpi/engine/metrics/operations/workingSets';
import { percentShare, ratio } from '@/kpi/engine/metrics/ratios';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import {
  countSliced,
  filterSliced,
  rememberSliced,
  type Sliced,
  sumSliced,
} from '@/kpi/engine/metrics/slicedMetric';
import { knownUnitCost, referencePriceEntry, unitCostsBySku } from '@/kpi/engine/metrics/unitCosts';

/** Taken for the cost of a product that has none. */
const COST_SHARE_OF_PRICE = 0.7;
const USUAL_MINIMUM_STOCK = 5;
const USUAL_PERIOD_DAYS = 30;

const stockOf = (product: Producto) => toFiniteNumber(product.stock_disponible);
/**
 * A minimum that is missing or 0 gives way to the usual one.
 */
const minimumOf = (product: Producto, usual = USUAL_MINIMUM_STOCK) =>
  toFiniteNumber(product.min_pedido) || usual;

/**
 * A price list holds either a bare number or an entry; null also has the type "object", hence the
 * optional chaining.
 */
const priceOf = (entry: PriceEntry | null) =>
  toFiniteNumber(typeof entry === 'object' ? entry?.precio_base || entry?.precio : entry);

/** At the average of its prices in all lists. */
function stockValueAtPrice(product: Producto): number {
  // Lists without a price stay out of the average: 1000, 2000 and 0 give 1500, so a stock of 5 is
  // worth 7500.
  const prices = Object.values(product.precios ?? {})
    .map(priceOf)
    .filter((price) => price > 0);
  const sum = prices.reduce((total, price) => total + price, 0);
  return ratio(sum, prices.length) * Math.max(0, stockOf(product));
}

function stockValueAtCost(product: Producto): number {
  const price = toFiniteNumber(referencePriceEntry(product)?.precio_base);
  return (knownUnitCost(product) || COST_SHARE_OF_PRICE * price) * stockOf(product);
}

/**
 * Remembered by product list and then by order list, so that the two metric keys built on it can
 * share one pass over the orders.
 */
const costOfSales = rememberForList((products: readonly Producto[]) =>
  rememberSliced((orders: readonly Pedido[]) => {
    const costs = unitCostsBySku(products);
    return sumSliced(orders, (order) =>
      orderLines(order).reduce((cost, line) => {
        // A product that is not in the list, or whose cost is 0, is costed from the line's own
        // price: 5 units at 1000 come to 3500.
        const unitCost = costs.get(line.sku) || COST_SHARE_OF_PRICE * toFiniteNumber(line.precio);
        return cost + unitCost * getLineUnits(line);
      }, 0),
    );
  }),
);

/** Working days that the stock lasts at the period's pace of sales, both at cost. */
function* daysOfInventory(sets: OperationsWorkingSets, context: KpiContext): Sliced<number> {
  const { startDate = '', endDate = '', workingDays } = context;
  const sold = yield* costOfSales(sets.products)(yield* sets.effectiveOrders());
  // Each source steps in when the one before gives 0: the first answers only for all time, the
  // second needs two real dates, and the last keeps the divisor above zero.
  const days =
    (yield* workingDaysOfAllTime(sets.orders, context)) ||
    workingDaysBetween(startDate, endDate, context) ||
    workingDays ||
    USUAL_PERIOD_DAYS;
  return ratio(yield* sumSliced(sets.products, stockValueAtCost), sold / days);
}

export const INVENTORY_METRICS: MetricTable = {
  inv_valor_total: ({ products }) => sumSliced(products, stockValueAtPrice),
  inv_low_stock: ({ products }) =>
    countSliced(products, (product) => stockOf(product) < minimumOf(product)),
  // Stock that just equals the minimum counts here, though not as low stock above.
  inv_stock_critico: ({ products }) =>
    countSliced(products, (product) => product.activo && stockOf(product) <= minimumOf(product)),
  *inv_salud_inventario({ products }) {
    const active = yield* filterSliced(products, ({ activo }) => activo);
    // A product without a minimum of its own needs just 1 unit here, not the usual 5.
    const stocked = yield* countSliced(
      active,
      (product) => stockOf(product) >= minimumOf(product, 1),
    );
    return percentShare(stocked, active.length);
  },
  wh_rotacion_inv: daysOfInventory,
  log_dias_inventario: daysOfInventory,
};
