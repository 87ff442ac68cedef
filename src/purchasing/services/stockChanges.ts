import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { SkuGroup } from '@/core/rules/purchaseLines';
import { pricesWithCost } from '@/purchasing/services/priceListCosts';

/** A transaction takes 500 writes: the invoice, and for each product its stock and its movement. */
const MAX_CHANGED_PRODUCTS = 249;

export interface StockChange {
  sku: string;
  /** 0 when only the value changed. */
  units: number;
  /** Average of the invoice's new lines, pesos; 0 when they give none. */
  unitCost: number;
  producto: string;
  presentacion: string;
}

/** What differs between the goods that are in stock and those of the new lines. */
export function listStockChanges(
  current: ReadonlyMap<string, SkuGroup>,
  next: ReadonlyMap<string, SkuGroup>,
): StockChange[] {
  const changes = [...new Map([...current, ...next])].flatMap(([sku, labels]) => {
    const { qty = 0, value = 0 } = next.get(sku) ?? {};
    const units = qty - (current.get(sku)?.qty ?? 0);
    if (units === 0 && Math.abs(value - (current.get(sku)?.value ?? 0)) < 1e-6) return [];
    const { producto, presentacion } = labels;
    return { sku, units, unitCost: qty > 0 ? value / qty : 0, producto, presentacion };
  });
  if (changes.length > MAX_CHANGED_PRODUCTS) {
    throw new Error(
      `Una factura de compra admite máximo ${MAX_CHANGED_PRODUCTS} productos. Divídela en dos.`,
    );
  }
  return changes;
}

/** The product's new stock, cost and prices. Goods that arrive are never refused, however low the stock stays. */
export function productAfter(
  product: Record<string, unknown>,
  { sku, units, unitCost }: StockChange,
) {
  const stock = toFiniteNumber(product.stock_disponible);
  const projected = stock + units;
  const isGuarded = String(product.validar_stock).toLowerCase() !== 'false';
  if (isGuarded && units < 0 && projected < 0) {
    throw new Error(
      `No se puede aplicar ajuste de compra para ${sku}. Stock actual: ${stock}, ajuste: ${units}.`,
    );
  }
  const cost = unitCost || (projected > 0 ? Math.max(0, toFiniteNumber(product.costo)) : 0);
  return {
    stock_disponible: projected,
    costo: roundToCents(cost),
    precios: pricesWithCost(product.precios, cost),
  };
}
