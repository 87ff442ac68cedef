import { isReceivedPurchase, purchaseDate } from '@/accounting/screen/shell/operationLists';
import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { type PurchaseLine, readPurchaseLines } from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { DEFAULT_VAT } from '@/core/rules/purchaseLines';
import type { Fields } from '../../../contract';
import { millisOf } from '../../orders/fieldReaders';
import { type Books, oncePerBooks } from '../books';

const linesOf = (invoice: Fields): PurchaseLine[] =>
  readPurchaseLines(invoice).filter((line) => isRecord(line));

/** Percent; 0 is a rate of its own, that of exempt goods. */
function rateOf(line: PurchaseLine): number {
  const rate = line.ivaPorcentaje ?? line.iva ?? line.porcentajeIva ?? line.ivaPct ?? line.taxRate;
  return Math.max(0, toFiniteNumber(rate ?? DEFAULT_VAT, DEFAULT_VAT));
}

function vatOfLine(line: PurchaseLine): number {
  const rate = rateOf(line) / 100;
  const units = toFiniteNumber(line.cantidad ?? line.qty ?? line.unidades ?? line.cantidadRecibida);
  const price = line.precioUnitario ?? line.precio ?? line.costoUnitario ?? line.costo;
  if (price === undefined) {
    const withVat =
      line.precioConIva ?? line.precioUnitarioConIva ?? line.costoConIva ?? line.unitCostWithTax;
    return (units * toFiniteNumber(withVat) * rate) / (1 + rate);
  }
  const discount = line.descuentoPorcentaje ?? line.descuento ?? line.discountPct ?? line.discount;
  return units * toFiniteNumber(price) * (1 - toFiniteNumber(discount) / 100) * rate;
}

/** Pesos, not rounded. */
export const vatOfPurchase = (invoice: Fields): number =>
  linesOf(invoice).reduce((sum, line) => sum + vatOfLine(line), 0);

/** The opened books, or a transaction alone where the company has none. */
type RateSource = Pick<Books, 'tx'>;

const newestRates = oncePerBooks(({ tx }: RateSource) => {
  const oldestFirst = tx
    .find('facturas_compra')
    .filter(({ fields }) => isReceivedPurchase(fields))
    .map(({ fields }) => ({ fields, day: purchaseDate(fields), at: millisOf(fields.createdAt) }))
    .sort((one, other) => one.day.localeCompare(other.day) || one.at - other.at);
  const rates = new Map<string, number>();
  for (const { fields } of oldestFirst) {
    for (const line of linesOf(fields)) rates.set(normalizeSkuKey(line.sku), rateOf(line));
  }
  rates.delete('');
  return rates;
});

/** What is left of a peso of that product without the VAT of its newest purchase. */
export const shareWithoutVat = (source: RateSource, sku: unknown): number =>
  100 / (100 + (newestRates(source).get(normalizeSkuKey(sku)) ?? DEFAULT_VAT));

/** A combo bears the VAT of its parts. */
export function meanShareOf(
  line: { sku?: unknown; componentes?: unknown },
  shareOf: (sku: unknown) => number,
): number {
  const parts = Array.isArray(line.componentes) ? line.componentes.filter(isRecord) : [];
  const shares = (parts.length ? parts : [line]).map(({ sku }) => shareOf(sku));
  return shares.reduce((sum, share) => sum + share, 0) / shares.length;
}

/** The same of a peso of an order's line. */
export const shareOfLine = (source: RateSource, line: Fields): number =>
  meanShareOf(line, (sku) => shareWithoutVat(source, sku));
