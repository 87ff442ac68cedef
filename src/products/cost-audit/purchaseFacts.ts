import { readShownDate } from '@/core/formatting/dateFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import {
  type FacturaCompra,
  type PurchaseLine,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';

/** What the purchase invoices say of one product; only lines with a quantity and a cost count. */
export interface PurchaseFacts {
  lines: number;
  units: number;
  /** Pesos. */
  value: number;
  /** The newest line; of the same day the one loaded first. */
  latest: { invoice: FacturaCompra; millis: number; unitCost: number; quantity: number };
}

const DEFAULT_VAT = 19;

/** Pesos with VAT, not rounded. A VAT of 0 is that of exempt goods. */
export function purchaseLineUnitCost(line: PurchaseLine): number {
  const withVat = toFiniteNumber(
    line.precioConIva ?? line.precioUnitarioConIva ?? line.costoConIva ?? line.unitCostWithTax,
  );
  if (withVat > 0) return withVat;
  const price = toFiniteNumber(
    line.precioUnitario ?? line.precio ?? line.costoUnitario ?? line.costo,
  );
  const discount = toFiniteNumber(
    line.descuentoPorcentaje ?? line.descuento ?? line.discountPct ?? line.discount,
  );
  const vat = toFiniteNumber(
    line.ivaPorcentaje ?? line.iva ?? line.porcentajeIva ?? line.ivaPct ?? line.taxRate,
    DEFAULT_VAT,
  );
  const paidShare = 1 - Math.min(100, Math.max(0, discount)) / 100;
  return Math.max(0, price) * paidShare * (1 + Math.max(0, vat) / 100);
}

/** By SKU key, in the order in which products are met. */
export const purchaseFactsOf = rememberForList((invoices: readonly FacturaCompra[]) => {
  const facts = new Map<string, PurchaseFacts>();
  for (const invoice of invoices) {
    const millis = readShownDate(invoice.fechaCreacion)?.getTime() ?? 0;
    for (const line of readPurchaseLines(invoice)) {
      const sku = normalizeSkuKey(line.sku);
      const quantity = toFiniteNumber(line.cantidad ?? line.qty ?? line.unidades);
      const unitCost = purchaseLineUnitCost(line);
      if (!sku || quantity <= 0 || unitCost <= 0) continue;
      const latest = { invoice, millis, unitCost, quantity };
      const known = facts.get(sku);
      if (!known) {
        facts.set(sku, { lines: 1, units: quantity, value: quantity * unitCost, latest });
        continue;
      }
      known.lines += 1;
      known.units += quantity;
      known.value += quantity * unitCost;
      if (millis > known.latest.millis) known.latest = latest;
    }
  }
  return facts;
});
