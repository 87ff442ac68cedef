import { requireDocumentId } from '@/core/documents/documentIds';
import { getErrorText } from '@/core/messages/errorText';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import type { CatalogProduct } from '@/products/catalogue/catalogSave';

/** What stands in the form; lists are chosen from by id. */
export interface ProductFormFields {
  sku: string;
  nombre: string;
  categoriaId: string;
  presentacionId: string;
  empaqueIds: readonly string[];
  minPedido: number;
}

export interface ProductFormLists {
  catalogo: Producto[];
  categorias: MaestroItem[];
  presentaciones: MaestroItem[];
  empaques: MaestroItem[];
}

/** The fields with which the form opens; without a product those of a new one. */
export function initialFields(
  product: Producto | null,
  { categorias, presentaciones, empaques }: ProductFormLists,
): ProductFormFields {
  const idOf = (items: MaestroItem[], name: string | undefined) =>
    (items.find(({ nombre }) => nombre === name) ?? items[0])?.id ?? '';
  const packagings = (product?.empaquePredeterminado ?? '').split(',').map((name) => name.trim());
  return {
    sku: product?.sku ?? '',
    nombre: product?.nombre ?? '',
    categoriaId: idOf(categorias, product?.categoria),
    presentacionId: idOf(presentaciones, product?.presentacion),
    empaqueIds: empaques.filter(({ nombre }) => packagings.includes(nombre)).map(({ id }) => id),
    minPedido: Number(product?.min_pedido) || 1,
  };
}

function refuseCode(sku: string): string {
  try {
    requireDocumentId(sku);
    return '';
  } catch (error) {
    return getErrorText(error);
  }
}

export const SKU_TAKEN = 'Error: Ese SKU ya existe. Debe ser unico.';

/**
 * The product to save, or the sentence that says what is missing. `edited` is the product as it was opened, null for a
 * new one; of its fields only those that were `touched` and changed replace what the catalogue holds by now.
 */
export function readProductForm(
  fields: ProductFormFields,
  { catalogo, categorias, presentaciones, empaques }: ProductFormLists,
  edited: Producto | null,
  touched: Partial<ProductFormFields> = fields,
): { product: CatalogProduct } | { refusal: string } {
  // The code of a stored product stays as it is.
  const sku = edited ? edited.sku : normalizeSkuKey(fields.sku);
  const nombre = fields.nombre.trim();
  if (!sku || !nombre) return { refusal: 'SKU y Nombre son obligatorios.' };
  if (!fields.empaqueIds.length) return { refusal: 'Debe seleccionar al menos un Empaque.' };
  if (!edited) {
    if (catalogo.some((product) => normalizeSkuKey(product.sku) === sku)) {
      return { refusal: SKU_TAKEN };
    }
    const refusal = refuseCode(sku);
    if (refusal) return { refusal };
  }
  if (!fields.categoriaId || !fields.presentacionId) {
    return { refusal: 'Debe seleccionar Categoria y Presentacion.' };
  }

  const nameOf = (items: MaestroItem[], wanted: string) =>
    items.find(({ id }) => id === wanted)?.nombre ?? 'N/A';
  const held = edited && catalogo.find(({ id }) => id === edited.id);
  const typed = {
    nombre,
    categoria: nameOf(categorias, fields.categoriaId),
    presentacion: nameOf(presentaciones, fields.presentacionId),
    min_pedido: Number.isNaN(fields.minPedido) ? 1 : fields.minPedido,
    empaquePredeterminado: empaques
      .filter(({ id }) => fields.empaqueIds.includes(id))
      .map((item) => item.nombre)
      .join(', '),
  };
  const choose = <K extends keyof typeof typed>(field: K, input: keyof ProductFormFields) => {
    const isChanged = input in touched && typed[field] !== edited?.[field];
    return isChanged ? typed[field] : (held?.[field] ?? typed[field]);
  };
  return {
    product: {
      id: edited?.id,
      sku,
      nombre: choose('nombre', 'nombre'),
      categoria: choose('categoria', 'categoriaId'),
      presentacion: choose('presentacion', 'presentacionId'),
      min_pedido: choose('min_pedido', 'minPedido'),
      empaquePredeterminado: choose('empaquePredeterminado', 'empaqueIds'),
      costo: held ? held.costo : 0,
      precios: held ? held.precios : {},
    },
  };
}
