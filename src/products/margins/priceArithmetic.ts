import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ListaPrecios } from '@/core/records/maestroItem';
import { getLineUnits, isAnnulled } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { getPriceInList, readEntryPrice } from '@/core/rules/priceLists';

/** A product's prices over the active price lists, in pesos; nothing is rounded. */
export interface PriceListStats {
  averageUnitPrice: number;
  /** Percent of the price. */
  marginPercentage: number;
  listCount: number;
  totalRevenue: number;
  totalCost: number;
}

const notNegative = (value: unknown) => Math.max(0, toFiniteNumber(value));

/** Without a price in an active list every price of the product counts. */
export function getPriceListStats(
  product: Producto,
  priceLists: ListaPrecios[] = [],
): PriceListStats {
  const listed = priceLists
    .filter(({ activa }) => activa !== false)
    .map((list) => getPriceInList(product, list))
    .filter((price) => price > 0);
  const prices = listed.length
    ? listed
    : Object.values(product.precios ?? {})
        .map(readEntryPrice)
        .filter((price) => price > 0);

  const listCount = prices.length;
  const totalRevenue = prices.reduce((sum, price) => sum + price, 0);
  const totalCost = notNegative(product.costo) * listCount;
  return {
    averageUnitPrice: listCount ? totalRevenue / listCount : 0,
    marginPercentage: totalRevenue ? ((totalRevenue - totalCost) / totalRevenue) * 100 : 0,
    listCount,
    totalRevenue,
    totalCost,
  };
}

export interface SkuSalesStats {
  units: number;
  /** Pesos, with each order's discount spread over its lines. */
  revenue: number;
  averageUnitPrice: number;
}

function readSoldLine({ sku, qty, unidades, subtotal, precio }: ItemPedido) {
  const units = Math.max(0, getLineUnits({ qty, unidades }));
  const amount = toFiniteNumber(subtotal ?? Number.NaN, toFiniteNumber(precio) * units);
  return { key: normalizeSkuKey(sku), units, amount: Math.max(0, amount) };
}

/** Adds one order to the sales by SKU key. */
export function addOrderSales(sales: Map<string, SkuSalesStats>, order: Pedido): void {
  if (isAnnulled(order)) return;
  const lines = (order.items ?? []).map(readSoldLine).filter(({ key, units }) => key && units);
  const sum = lines.reduce((total, { amount }) => total + amount, 0);
  const charged = order.total === undefined ? Number.NaN : Number(order.total);
  const share = sum > 0 && Number.isFinite(charged) && charged >= 0 ? charged / sum : 1;
  for (const { key, units, amount } of lines) {
    const known = sales.get(key);
    const sold = (known?.units ?? 0) + units;
    const revenue = (known?.revenue ?? 0) + amount * share;
    sales.set(key, { units: sold, revenue, averageUnitPrice: revenue / sold });
  }
}

/** Sales by SKU key; voided orders don't count. */
export function buildSalesBySku(orders: readonly Pedido[] = []): Map<string, SkuSalesStats> {
  const sales = new Map<string, SkuSalesStats>();
  for (const order of orders) addOrderSales(sales, order);
  return sales;
}

/** Percent; null when there is nothing to compare. */
export function getMarginPercentVsCost(
  stats: SkuSalesStats | undefined,
  unitCost: number,
): number | null {
  if (!stats || stats.units <= 0 || stats.revenue <= 0) return null;
  return ((stats.revenue - notNegative(unitCost) * stats.units) / stats.revenue) * 100;
}
