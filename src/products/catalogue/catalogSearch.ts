import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/products/record/producto';

/** What can be found of each product, a field a line. */
const searchTexts = rememberForList((products: readonly Producto[]) =>
  products.map(({ nombre, sku, categoria, presentacion }) =>
    [nombre, sku, categoria, presentacion].join('\n').toLowerCase(),
  ),
);

/** The products whose name, SKU, category or presentation contains the text. */
export function searchProducts(products: Producto[], search: string): Producto[] {
  if (!search) return products;
  const wanted = search.toLowerCase();
  const texts = searchTexts(products);
  return products.filter((_, place) => texts[place]?.includes(wanted));
}
