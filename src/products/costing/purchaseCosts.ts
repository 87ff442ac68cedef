import { toFiniteNumber } from '@/core/formatting/numbers';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { FacturaCompra, PurchaseLine } from '@/purchasing/services/purchaseRecords';

const DEFAULT_VAT = 19;

/** Pesos per unit: the price as invoiced, and what the unit costs after discount and with VAT, not rounded. */
export function readPurchasePrice(line: PurchaseLine): { price: number; unitCost: number } {
  const price = Math.max(0, toFiniteNumber(line.precioUnitario ?? line.precio));
  const discount = toFiniteNumber(line.descuentoPorcentaje ?? line.descuento);
  const vat = Math.max(0, toFiniteNumber(line.ivaPorcentaje, DEFAULT_VAT));
  const paidShare = 1 - Math.min(100, Math.max(0, discount)) / 100;
  return { price, unitCost: price * paidShare * (1 + vat / 100) };
}

/**
 * Moment of the invoice's last change, else its day at `dayTime` ("HH:MM:SS"), in milliseconds;
 * 0 when neither can be read.
 */
export function readInvoiceMillis(invoice: FacturaCompra, dayTime: string): number {
  const changed = invoice.updatedAt || invoice.createdAt;
  const changedMillis = typeof changed === 'object' ? readTimestampMillis(changed) : 0;
  if (changedMillis) return changedMillis;
  const day = toTrimmedText(invoice.fechaCreacion);
  return readTimestampMillis(day && !day.includes('T') ? `${day}T${dayTime}` : day);
}
