import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';

type Fields = Record<string, unknown>;

/** What one product of the new catalogue has to write. */
export interface CatalogChange {
  documentId: string;
  /** The present catalogue has no product with this SKU. */
  isNew: boolean;
  fields: Fields;
}

/** The document's own id, and the manual cost that only the server keeps up to date. */
const NEVER_WRITTEN: ReadonlySet<string> = new Set([
  'id',
  'costoManualActual',
  'costoManualActualizadoAt',
  'costoManualActualizadoMs',
  'costoManualOrigenLogId',
]);

function isSameValue(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true;
  try {
    return JSON.stringify(one) === JSON.stringify(other);
  } catch {
    return false;
  }
}

const writableFields = (product: Producto): Fields =>
  Object.fromEntries(
    Object.entries(product).filter(
      ([name, value]) => value !== undefined && !NEVER_WRITTEN.has(name),
    ),
  );

function holds(product: Producto, fields: Fields): boolean {
  const held: Fields = { ...product };
  return Object.entries(fields).every(([name, value]) => isSameValue(value, held[name]));
}

function changedFields(held: Producto, product: Producto): Fields {
  const before: Fields = { ...held };
  return Object.fromEntries(
    Object.entries(writableFields(product)).filter(
      ([name, value]) => name !== 'sku' && !isSameValue(value, before[name]),
    ),
  );
}

/** What has to be written so that the stored catalogue, held as `before`, becomes `products`; no field is removed. */
export function findCatalogChanges(
  before: readonly Producto[],
  products: readonly Producto[],
): CatalogChange[] {
  const heldById = new Map(before.map((product) => [product.id, product]));
  const heldBySku = new Map(before.map((product) => [normalizeSkuKey(product.sku), product]));
  return products.flatMap((product): CatalogChange[] => {
    const sku = normalizeSkuKey(product.sku);
    // By the id first: an older document may have the same SKU as another one.
    const held = heldById.get(product.id) ?? heldBySku.get(sku);
    if (!sku || held === product) return [];
    if (!held) return [{ documentId: product.sku, isNew: true, fields: writableFields(product) }];
    const fields = changedFields(held, product);
    // Older documents have another id than their SKU.
    const documentId = held.id || product.sku;
    return Object.keys(fields).length ? [{ documentId, isNew: false, fields }] : [];
  });
}

/**
 * The catalogue after a save that took `before` to `products`. What the live list has changed, brought or lost since
 * then stays so, with the written fields over it.
 */
export function withOwnChanges(save: {
  live: Producto[];
  before: Producto[];
  products: Producto[];
  changes: readonly CatalogChange[];
}): Producto[] {
  const { live, before, products, changes } = save;
  if (live === before) return products;
  const keyOf = ({ id, sku }: Producto) => id || sku;
  const beforeById = new Map(before.map((product) => [keyOf(product), product]));
  const savedById = new Map(products.map((product) => [keyOf(product), product]));
  const writtenById = new Map(changes.map(({ documentId, fields }) => [documentId, fields]));

  const merged = live.flatMap((product) => {
    const id = keyOf(product);
    if (product === beforeById.get(id)) return savedById.get(id) ?? [];
    const written = writtenById.get(id);
    return written && !holds(product, written) ? { ...product, ...written } : product;
  });
  const liveIds = new Set(live.map(keyOf));
  const stillUnknown = products.filter(
    (product) => !liveIds.has(keyOf(product)) && !beforeById.has(keyOf(product)),
  );
  const isLiveComplete =
    !stillUnknown.length &&
    merged.length === live.length &&
    merged.every((product, place) => product === live[place]);
  return isLiveComplete ? live : [...stillUnknown, ...merged];
}
