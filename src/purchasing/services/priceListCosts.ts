import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { PriceEntryDetail } from '@/core/records/producto';

/** A bare number is the sale price. */
function toDetail(entry: unknown): PriceEntryDetail {
  if (isRecord(entry)) return entry;
  return toFiniteNumber(entry) > 0 ? { precio_base: toFiniteNumber(entry) } : {};
}

/** New prices of the same lists, cost and margin set for the unit cost. */
export function pricesWithCost(
  precios: unknown,
  unitCost: number,
): Record<string, PriceEntryDetail> {
  const cost = Math.max(0, toFiniteNumber(unitCost));
  return Object.fromEntries(
    Object.entries(isRecord(precios) ? precios : {}).map(([list, entry]) => {
      const detail = toDetail(entry);
      const price = toFiniteNumber(detail.precio_base ?? detail.precio ?? detail.precio_venta);
      const margen = price > 0 ? roundToCents(((price - cost) / price) * 100) : 0;
      return [list, { ...detail, costo: roundToCents(cost), margen }];
    }),
  );
}
