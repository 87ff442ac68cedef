import {
  type FacturaCompra,
  type PurchaseLine,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readLineFigures } from '@/core/rules/purchaseLines';

/** Pesos, not rounded. */
export interface PurchaseFormTotals {
  subtotal: number;
  descuento: number;
  iva: number;
  total: number;
}

export function computePurchaseFormTotals(lineas: readonly PurchaseLine[]): PurchaseFormTotals {
  const sums = { subtotal: 0, descuento: 0, iva: 0 };
  for (const line of lineas.map(readLineFigures)) {
    const gross = line.precioUnitario * line.cantidad;
    const discount = (gross * line.descuentoPorcentaje) / 100;
    sums.subtotal += gross - discount;
    sums.descuento += discount;
    sums.iva += ((gross - discount) * line.ivaPorcentaje) / 100;
  }
  return { ...sums, total: sums.subtotal + sums.iva };
}

/** A line without a price counts too: its units are in stock. */
const comparable = (lines: readonly PurchaseLine[]) =>
  lines
    .map((line) => ({ sku: normalizeSkuKey(line.sku), ...readLineFigures(line) }))
    .filter(({ sku, cantidad }) => sku && cantidad > 0)
    .map((line) => JSON.stringify(line))
    .sort()
    .join();

/** Order, texts and remarks are no change. */
export const areLinesUnchanged = (invoice: FacturaCompra, lineas: readonly PurchaseLine[]) =>
  comparable(readPurchaseLines(invoice)) === comparable(lineas);

/** What is owed stays as stored for as long as the lines do. */
export function totalToSave(
  lineas: readonly PurchaseLine[],
  invoice: FacturaCompra | null,
): number {
  const keepsTotal = invoice && invoice.total > 0 && areLinesUnchanged(invoice, lineas);
  return keepsTotal ? invoice.total : computePurchaseFormTotals(lineas).total;
}
