import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra, PurchaseLine } from '@/core/records/purchaseRecords';
import { readLineFigures, unitCostOf } from '@/core/rules/purchaseLines';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';

/** Pesos per unit: the price as invoiced, and what the unit costs after discount and with VAT, not rounded. */
export function readPurchasePrice(line: PurchaseLine): { price: number; unitCost: number } {
  const figures = readLineFigures(line);
  return { price: figures.precioUnitario, unitCost: unitCostOf(figures) };
}

/** The invoice's day at `dayTime` ("HH:MM:SS"), in milliseconds; 0 when it can't be read. */
export function readInvoiceDayMillis(
  invoice: { fechaCreacion?: unknown },
  dayTime: string,
): number {
  const day = toTrimmedText(invoice.fechaCreacion);
  return readTimestampMillis(day && !day.includes('T') ? `${day}T${dayTime}` : day);
}

/** Since when the invoice counts as a purchase, else its day at `dayTime`. A payment or a correction makes it no newer. */
export function readInvoiceMillis(invoice: FacturaCompra, dayTime: string): number {
  const saved = invoice.guardadoAt || invoice.updatedAt || invoice.createdAt;
  const savedMillis = typeof saved === 'object' ? readTimestampMillis(saved) : 0;
  return savedMillis || readInvoiceDayMillis(invoice, dayTime);
}

/** A unit cost in pesos with the moment it was set. */
export interface TimedCost {
  value: number;
  /** Milliseconds. */
  millis: number;
}

/** The cost that somebody gave the product by hand. */
export function readManualCost(product: Partial<Producto>): TimedCost | undefined {
  const millis =
    toFiniteNumber(product.costoManualActualizadoMs) ||
    readTimestampMillis(product.costoManualActualizadoAt);
  const value = Number(product.costoManualActual);
  return millis > 0 && Number.isFinite(value) ? { value, millis } : undefined;
}

/** The cost in effect: the manual one only where it is later than the purchase. */
export const laterCost = (
  purchase: TimedCost | undefined,
  manual: TimedCost | undefined,
): TimedCost | undefined =>
  manual && (!purchase || manual.millis > purchase.millis) ? manual : purchase;
