import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';

type SearchedField = 'nombre' | 'sku' | 'categoria' | 'presentacion';

/** Gives a search for the products that have the text, in any letter case, in one of the fields. */
export function createProductSearch(...fields: readonly SearchedField[]) {
  const searchTexts = rememberForList((products: readonly Producto[]) =>
    products.map((product) =>
      fields
        .map((field) => product[field])
        .join('\n')
        .toLowerCase(),
    ),
  );
  return (products: Producto[], search: string): Producto[] => {
    if (!search) return products;
    const wanted = search.toLowerCase();
    const texts = searchTexts(products);
    return products.filter((_, place) => texts[place]?.includes(wanted));
  };
}

/** What a table of products says when it has no row. */
export const noProductsText = (search: string): string =>
  search ? `No se encontraron productos que coincidan con "${search}".` : 'No hay productos.';
