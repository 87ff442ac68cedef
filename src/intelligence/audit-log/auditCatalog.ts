/*
 * Finds catalogue products by the codes that audit records hold. Two maps are built in one pass,
 * one by exact code and one by letters and digits alone, and a lookup tries them in that order.
 */
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { firstFilledText } from '@/core/text/trimmedText';
import { skuMatchKey } from '@/intelligence/audit-log/auditValues';

export interface AuditCatalogMaps {
  /** By SKU, else id, trimmed and upper case. */
  catalogBySku: ReadonlyMap<string, Producto>;
  /** By `skuMatchKey` of the same text. */
  catalogBySkuNormalized: ReadonlyMap<string, Producto>;
}

/**
 * Products that share an exact code leave the last one in the first map, while the loose map keeps
 * the first. A product without any code enters neither.
 */
export function buildAuditCatalogMaps(catalogo: readonly Producto[]): AuditCatalogMaps {
  const catalogBySku = new Map<string, Producto>();
  const catalogBySkuNormalized = new Map<string, Producto>();
  for (const product of catalogo) {
    const sku = normalizeSkuKey(product.sku || product.id);
    const loose = skuMatchKey(sku);
    if (sku) catalogBySku.set(sku, product);
    // AB-1 and A-B1 both reduce to AB1; the earlier product keeps that key, and the other is still
    // found by its exact code.
    if (loose && !catalogBySkuNormalized.has(loose)) catalogBySkuNormalized.set(loose, product);
  }
  return { catalogBySku, catalogBySkuNormalized };
}

/** "ab 1" finds AB-1 when no product has that very code. */
export function findAuditProduct(sku: unknown, maps: AuditCatalogMaps): Producto | undefined {
  // The exact code has to be tried first, or AB-1 could return another product that shares its
  // loose form.
  return (
    maps.catalogBySku.get(normalizeSkuKey(sku)) ?? maps.catalogBySkuNormalized.get(skuMatchKey(sku))
  );
}

/**
 * Takes the first filled of three fields in which a presentation may be stored.
 */
export const presentationOf = (product: Producto | undefined): string =>
  firstFilledText(product?.presentacion, product?.pres, product?.unidad_medida);
