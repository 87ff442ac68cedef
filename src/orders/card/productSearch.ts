import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { getPriceForList } from '@/core/rules/priceLists';

/** A line built from a product that the user ticked. */
export interface SearchedLine extends ItemPedido {
  unidades: number;
  tag: 'Base';
  empaque: string;
  presentacion: string;
}

/** Window event without payload; every open product search closes its list on it. */
export const CLOSE_PRODUCT_SUGGESTIONS_EVENT = 'quorvel:close-product-suggestions';

/** Suggestions drawn at once. */
const MAX_MATCHES = 50;

/** A product that can be sold now, with the text in which a query is looked up. */
export interface SearchableProduct {
  product: Producto;
  key: string;
}

/** Older products hold the text "false". */
export const checksStock = ({ validar_stock }: Producto) =>
  validar_stock !== false && validar_stock !== 'false';

export const indexProductsBySku = rememberForList(
  (catalogo: readonly Producto[]): ReadonlyMap<string, Producto> =>
    new Map(catalogo.map((product) => [product.sku, product])),
);

export const listSearchableProducts = rememberForList(
  (catalogo: readonly Producto[]): SearchableProduct[] =>
    catalogo
      .filter(
        (product) =>
          product.activo && (!checksStock(product) || toFiniteNumber(product.stock_disponible) > 0),
      )
      .map((product) => ({ product, key: `${product.nombre} ${product.sku}`.toLowerCase() })),
);

export function findProducts(searchable: readonly SearchableProduct[], query: string): Producto[] {
  const text = query.trim().toLowerCase();
  const matches: Producto[] = [];
  if (!text) return matches;
  for (const { product, key } of searchable) {
    if (!key.includes(text)) continue;
    matches.push(product);
    if (matches.length === MAX_MATCHES) break;
  }
  return matches;
}

/** Least units of one line. */
export const getMinimumUnits = ({ min_pedido }: Producto) =>
  Math.max(toFiniteNumber(min_pedido) || 1, 1);

function getDefaultPackaging({ empaquePredeterminado, empaque }: Producto): string {
  if (empaquePredeterminado) {
    const names = empaquePredeterminado.split(',').map((name) => name.trim());
    return names.find(Boolean) ?? 'Unidad';
  }
  return empaque?.trim() || 'Unidad';
}

/** One product without stock stops the whole addition. */
export function buildSearchedLines(
  skus: readonly string[],
  productsBySku: ReadonlyMap<string, Producto>,
  ...priceListKeys: (string | undefined)[]
): { lines: SearchedLine[] } | { outOfStock: Producto } {
  const lines: SearchedLine[] = [];
  for (const sku of skus) {
    const product = productsBySku.get(sku);
    if (!product) continue;
    if (lacksStock(product)) return { outOfStock: product };
    const precio = getPriceForList(product, ...priceListKeys);
    const unidades = getMinimumUnits(product);
    lines.push({
      sku,
      nombre: product.nombre,
      precio,
      unidades,
      subtotal: precio * unidades,
      tag: 'Base',
      empaque: getDefaultPackaging(product),
      presentacion: product.presentacion || '-',
    });
  }
  return { lines };
}

const lacksStock = (product: Producto) =>
  !!product.validar_stock && checksStock(product) && toFiniteNumber(product.stock_disponible) < 1;
