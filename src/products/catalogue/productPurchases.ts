import { toFiniteNumber } from '@/core/formatting/numbers';
import { type FacturaCompra, readPurchaseLines } from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readInvoiceMillis, readPurchasePrice } from '@/core/rules/purchaseCosts';

/** What one purchase invoice brought in of one product. */
export interface ProductPurchase {
  invoice: FacturaCompra;
  quantity: number;
  /** Pesos after discounts and with VAT, not rounded. */
  total: number;
  /** Pesos; 0 without a quantity. */
  unitCost: number;
}

/** The invoices that hold the product, voided ones too, newest first. */
export function listProductPurchases(
  sku: string,
  invoices: readonly FacturaCompra[],
): ProductPurchase[] {
  const key = normalizeSkuKey(sku);
  return invoices
    .flatMap((invoice) => {
      const lines = readPurchaseLines(invoice).filter((line) => normalizeSkuKey(line.sku) === key);
      if (!lines.length) return [];
      let quantity = 0;
      let total = 0;
      for (const line of lines) {
        const units = Math.max(0, toFiniteNumber(line.cantidad ?? line.qty ?? line.unidades));
        quantity += units;
        total += readPurchasePrice(line).unitCost * units;
      }
      const purchase = { invoice, quantity, total, unitCost: quantity ? total / quantity : 0 };
      return [{ purchase, millis: readInvoiceMillis(invoice, '12:00:00') }];
    })
    .sort((a, b) => b.millis - a.millis)
    .map(({ purchase }) => purchase);
}
