import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';

/** The catalogue as `validateLineStock` has to see it at the desk: every product is held to its stock. */
export const deskCatalog = rememberForList((catalogo: readonly Producto[]): Producto[] =>
  catalogo.map((product) =>
    product.validar_stock === true ? product : { ...product, validar_stock: true },
  ),
);
