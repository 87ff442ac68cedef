/*
 * Writes a product from the form into the catalogue, either as a new first entry or in place of
 * the one it edits. Both ways build a complete new list and hand it to setCatalogo. An edit passes
 * a cost change along with that call; once it has succeeded, the manual cost is remembered and the
 * other changed fields go to onLogChange.
 */
import type { Producto } from '@/core/records/producto';
import type { Usuario } from '@/core/users/userRecords';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';
import { readChangeActor } from '@/products/costing/changeActor';
import type { LogInventoryChange } from '@/products/costing/inventoryLog';
import { rememberManualCost } from '@/products/costing/productCostService';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';

/** What the product form hands over. */
export type CatalogProduct = Pick<
  Producto,
  | 'sku'
  | 'nombre'
  | 'categoria'
  | 'presentacion'
  | 'min_pedido'
  | 'empaquePredeterminado'
  | 'costo'
  | 'precios'
> & {
  /** Document id of the product that is edited. */
  id?: string;
};

/**
 * catalogo has to be the complete list, since the list that is stored is built from it. Without
 * onLogChange the field changes go unlogged, but a cost change is still passed to setCatalogo.
 */
export interface CatalogSaveContext {
  catalogo: Producto[];
  setCatalogo: SetCatalogo;
  onLogChange?: LogInventoryChange;
  currentUser?: Usuario | null;
}

/** Fields of the form with the names under which the change log keeps them. */
const LOGGED_FIELDS = [
  ['nombre', 'NOMBRE'],
  ['categoria', 'CATEGORIA'],
  ['presentacion', 'PRESENTACION'],
  ['min_pedido', 'MIN_PEDIDO'],
  ['empaquePredeterminado', 'EMPAQUE'],
] as const;

/** Stores a new or an edited product; rejects when nothing was stored. */
export async function saveCatalogProduct(
  product: CatalogProduct,
  isEdit: boolean,
  context: CatalogSaveContext,
): Promise<true> {
  if (isEdit) await updateProduct(product, context);
  else await createProduct(product, context);
  return true;
}

async function createProduct(
  product: CatalogProduct,
  { catalogo, setCatalogo }: CatalogSaveContext,
): Promise<void> {
  const now = new Date().toISOString();
  // The SKU becomes the document id. Whether it is taken is not checked here; readProductForm
  // refuses duplicates beforehand.
  const created: Producto = {
    id: product.sku,
    sku: product.sku,
    nombre: product.nombre || '',
    activo: true,
    categoria: product.categoria || 'General',
    presentacion: product.presentacion || 'Unidad',
    stock_disponible: 0,
    validar_stock: true,
    min_pedido: product.min_pedido || 1,
    costo: product.costo || 0,
    precios: product.precios ?? {},
    empaquePredeterminado: product.empaquePredeterminado || '',
    updatedAt: now,
    createdAt: now,
  };
  await setCatalogo([created, ...catalogo]);
}

async function updateProduct(product: CatalogProduct, context: CatalogSaveContext): Promise<void> {
  const { catalogo, setCatalogo, onLogChange, currentUser } = context;
  if (!product.sku) throw new Error('SKU requerido para actualizar producto.');
  // The id decides when there is one; the SKU is compared only without it.
  const held = catalogo.find(({ id, sku }) =>
    product.id ? id === product.id : sku === product.sku,
  );
  if (!held) throw new Error('Producto original no encontrado para actualizar.');

  // The order matters: form values cover the held ones, and fields unknown to the form survive.
  // The id comes after the spread because product.id may be undefined and would otherwise erase
  // it.
  const edited: Producto = {
    ...held,
    ...product,
    id: held.id,
    updatedAt: new Date().toISOString(),
  };
  const actor = readChangeActor(currentUser);
  // Only a missing value becomes 'N/A'; 0 and empty text are kept. SKU and name are those from
  // before the edit, the presentation the one after it.
  const toChange = (
    tipoCambio: string,
    before: string | number | undefined,
    after: string | number | undefined,
  ): NuevoCambioInventario => ({
    sku: held.sku,
    producto: held.nombre,
    presentacion: edited.presentacion || 'N/A',
    tipoCambio,
    valorAnterior: before ?? 'N/A',
    valorNuevo: after ?? 'N/A',
    usuario: actor.name,
    usuarioId: actor.id,
    fecha: new Date(edited.updatedAt as string),
  });

  // A missing cost counts as 0, so going from none to 0 is no change.
  const [costBefore, cost] = [Number(held.costo ?? 0), Number(edited.costo ?? 0)];
  const costChange = {
    ...toChange('COSTO', costBefore, cost),
    detalle: 'Cambio de costo desde edición de producto.',
  };
  const inventoryLogs = cost === costBefore ? undefined : [costChange];
  // Comparing by identity works because held was taken from this same array; the order of the list
  // stays.
  await setCatalogo(
    catalogo.map((other) => (other === held ? edited : other)),
    { inventoryLogs },
  );
  // Comes after the await, so a failed store leaves no remembered cost.
  if (inventoryLogs) rememberManualCost(held.sku, cost, Date.now());

  // Cost is absent from LOGGED_FIELDS, having been handled above. A minimum order going from 2 to
  // 12 gives one MIN_PEDIDO entry with those two values.
  for (const [field, kind] of LOGGED_FIELDS) {
    if (held[field] !== edited[field]) onLogChange?.(toChange(kind, held[field], edited[field]));
  }
}
