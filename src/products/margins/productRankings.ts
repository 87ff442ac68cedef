import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { marginOnPrice, readListPriceEntry } from '@/products/margins/listPriceRules';
import { getMarginPercentVsCost, type SkuSalesStats } from '@/products/margins/priceArithmetic';

/** Products that a ranking can show at most. */
export const MAX_RANKED = 12;

export interface RankedProduct {
  product: Producto;
  value: number;
}

export interface ProductRankings {
  /** Pesos that the stock would earn. */
  profit: RankedProduct[];
  /** Percent, one decimal. */
  margin: RankedProduct[];
  /** Units. */
  stock: RankedProduct[];
}

export interface RankingInput {
  products: readonly Producto[];
  priceLists: readonly ListaPrecios[];
  sales: ReadonlyMap<string, SkuSalesStats>;
  costOf(product: Producto): number;
}

/** Highest first; equal ones in the order of the catalogue. */
const highest = (ranked: RankedProduct[]) =>
  ranked.sort((a, b) => b.value - a.value).slice(0, MAX_RANKED);

/** The first products by what they could earn, by margin and by stock. */
export function rankProducts(input: RankingInput): ProductRankings {
  const { products, priceLists, sales, costOf } = input;
  const reference = priceLists.find(({ activa }) => activa !== false) ?? priceLists[0];
  const rankings: ProductRankings = { profit: [], margin: [], stock: [] };
  for (const product of products) {
    const sold = sales.get(normalizeSkuKey(product.sku));
    const price =
      sold?.averageUnitPrice ||
      (reference ? readListPriceEntry(product, reference).precio_base : 0);
    const cost = costOf(product);
    const stock = toFiniteNumber(product.stock_disponible);
    const earned = getMarginPercentVsCost(sold, cost);
    const margin = earned === null ? marginOnPrice(price, cost) : Math.round(earned * 10) / 10;
    rankings.profit.push({ product, value: (price - cost) * stock });
    rankings.margin.push({ product, value: margin });
    rankings.stock.push({ product, value: stock });
  }
  return {
    profit: highest(rankings.profit),
    margin: highest(rankings.margin),
    stock: highest(rankings.stock),
  };
}
