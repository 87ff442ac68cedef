import {
  type FacturaCompra,
  isVoidedInvoice,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { DEFAULT_VAT, readLineFigures } from '@/core/rules/purchaseLines';

/** Percent that the product bore when it was last bought: exempt goods stay exempt. The usual rate for a new one. */
export function vatOfNewestPurchase(product: string, invoices: readonly FacturaCompra[]): number {
  const sku = normalizeSkuKey(product);
  let newestDay = '';
  let vat = DEFAULT_VAT;
  for (const invoice of invoices) {
    if (invoice.fechaCreacion < newestDay || isVoidedInvoice(invoice)) continue;
    const line = readPurchaseLines(invoice).find((one) => normalizeSkuKey(one.sku) === sku);
    if (!line) continue;
    newestDay = invoice.fechaCreacion;
    vat = readLineFigures(line).ivaPorcentaje;
  }
  return vat;
}
