import type { PriceMap, Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';

type Fields = Record<string, unknown>;

/** What one product of the new catalogue has to write. */
export interface CatalogChange {
  documentId: string;
  /** The present catalogue has no product with this SKU. */
  isNew: boolean;
  fields: Fields;
  /** Of a known product the prices that differ, by the key of their list; colleagues may have changed the others. */
  prices: PriceMap;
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

/** The product with the change in it; itself when it holds all of that. */
function withChange(product: Producto, { fields, prices }: CatalogChange): Producto {
  const changed = { ...product, ...fields };
  if (Object.keys(prices).length) changed.precios = { ...product.precios, ...prices };
  return isSameValue(changed, product) ? product : changed;
}

const differing = <Value>(values: Record<string, Value>, before: Record<string, unknown>) =>
  Object.fromEntries(
    Object.entries(values).filter(([name, value]) => !isSameValue(value, before[name])),
  );

function changesOf(held: Producto, product: Producto): Pick<CatalogChange, 'fields' | 'prices'> {
  const { sku: _, precios: __, ...fields } = writableFields(product);
  return {
    fields: differing(fields, { ...held }),
    prices: differing(product.precios ?? {}, held.precios ?? {}),
  };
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
    if (!held) {
      const fields = writableFields(product);
      return [{ documentId: product.sku, isNew: true, fields, prices: {} }];
    }
    const { fields, prices } = changesOf(held, product);
    if (!Object.keys(fields).length && !Object.keys(prices).length) return [];
    // Older documents have another id than their SKU.
    return [{ documentId: held.id || product.sku, isNew: false, fields, prices }];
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
  const changesById = new Map(changes.map((change) => [change.documentId, change]));

  const merged = live.flatMap((product) => {
    const id = keyOf(product);
    if (product === beforeById.get(id)) return savedById.get(id) ?? [];
    const change = changesById.get(id);
    return change ? withChange(product, change) : product;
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
