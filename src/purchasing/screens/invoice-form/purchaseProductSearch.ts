import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';

const MAX_SUGGESTIONS = 50;

const indexOf = rememberForList((catalogo: readonly Producto[]) => ({
  bySku: new Map(catalogo.map((product) => [normalizeSkuKey(product.sku), product])),
  // Nobody types a line break, so no text is found across two fields.
  texts: catalogo.map(({ nombre, sku, presentacion }) =>
    [nombre, sku, presentacion].join('\n').toUpperCase(),
  ),
}));

export const findCatalogProduct = (catalogo: readonly Producto[], sku: string) =>
  sku ? indexOf(catalogo).bySku.get(normalizeSkuKey(sku)) : undefined;

/** The first products whose name, SKU or presentation holds the text; accents count. */
export function suggestProducts(catalogo: readonly Producto[], typed: string): Producto[] {
  const wanted = typed.trim().toUpperCase();
  if (!wanted) return [];
  const { texts } = indexOf(catalogo);
  return catalogo.filter((_, place) => texts[place]?.includes(wanted)).slice(0, MAX_SUGGESTIONS);
}
