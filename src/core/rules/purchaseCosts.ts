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

/** Moment of the invoice's last save, else its day at `dayTime`. A payment is no save, though it moves `updatedAt`. */
export function readInvoiceMillis(invoice: FacturaCompra, dayTime: string): number {
  const saved = invoice.guardadoAt || invoice.updatedAt || invoice.createdAt;
  const savedMillis = typeof saved === 'object' ? readTimestampMillis(saved) : 0;
  return savedMillis || readInvoiceDayMillis(invoice, dayTime);
}
