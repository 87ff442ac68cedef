import { normalizeDateText, todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { getErrorText } from '@/core/messages/errorText';

export { normalizeDateText };

/** Bounds YYYY-MM-DD or ""; a value without a date passes. */
export function isWithinDateRange(date: unknown, start: string, end: string): boolean {
  const day = normalizeDateText(date);
  return !day || (day >= start && (!end || day <= end));
}

/** Whatever the case; an empty query matches everything. */
export function matchesSearch(text: string, query: string): boolean {
  return text.toLowerCase().includes(query.trim().toLowerCase());
}

/** A code as words. */
export function humanizeCode(code: unknown): string {
  return String(code ?? '')
    .replace(/[_\s]+/g, ' ')
    .trim();
}

const OPERATION_TYPES = new Map([
  ['PEDIDO', 'Pedido'],
  ['COMPRA', 'Compra'],
  ['GASTO', 'Gasto'],
  ['PAGO', 'Pago'],
  ['PAGO_PROVEEDOR', 'Pago proveedor'],
  ['FACTURA_ELECTRONICA', 'Factura electrónica'],
  ['FACTURA_COMPRA', 'Factura de compra'],
]);

/** Name of a kind of operation. */
export function operationTypeLabel(type: unknown): string {
  const code = String(type ?? '')
    .toUpperCase()
    .trim();
  return OPERATION_TYPES.get(code) ?? humanizeCode(code);
}

const WITH_CENTS = /^(?:\d{1,3}(?:\.\d{3})+|\d+),\d{1,2}$/;

/** A number unchanged; of a text the digits, so that "12.5" gives 125. Only a comma marks cents. */
export function toAmountNumber(value: unknown): number {
  if (typeof value === 'number' && Number.isFinite(value)) return value;
  const text = String(value ?? '').trim();
  const plain = WITH_CENTS.test(text)
    ? text.replaceAll('.', '').replace(',', '.')
    : text.replace(/[^\d-]/g, '');
  return Number(plain) || 0;
}

/** First day of the month in Bogota, YYYY-MM-DD. */
export const currentMonthStart = (now: Date): string => `${todayBogotaISODate(now).slice(0, 7)}-01`;

/** First day of the year in Bogota, YYYY-MM-DD. */
export const currentYearStart = (now: Date): string =>
  `${todayBogotaISODate(now).slice(0, 4)}-01-01`;

/** What a failure says, or `fallback` when it says nothing. */
export function failureText(error: unknown, fallback: string): string {
  const text = getErrorText(error);
  return text === getErrorText(null) ? fallback : text;
}
