import { readCalendarDate } from '@/core/calendar/calendarDates';
import { readTimestampMillis } from '@/core/time/timestamps';
import { presentValues } from '@/seller/identity/clientIdentity';

const ORDER_DATE_FIELDS = [
  'date',
  'fecha',
  'fechaPedido',
  'fecha_factura',
  'fechaCreacion',
  'createdAt',
  'created_at',
];
const VISIT_DATE_FIELDS = [
  'date',
  'fecha',
  'fechaVisita',
  'fecha_visita',
  'createdAt',
  'created_at',
];

/** The day of the first value that has one, `YYYY-MM-DD`; else ''. */
export function firstCalendarDate(values: readonly unknown[]): string {
  for (const value of values) {
    const date = readCalendarDate(value);
    if (date) return date;
  }
  return '';
}

/** Of a stored order or one of the commercial index: `YYYY-MM-DD` or ''. */
export const orderDateKey = (order: object): string =>
  firstCalendarDate(presentValues(order, ORDER_DATE_FIELDS));

/** Of a stored visit or one of the commercial index: `YYYY-MM-DD` or ''. */
export const visitDateKey = (visit: object): string =>
  firstCalendarDate(presentValues(visit, VISIT_DATE_FIELDS));

/** Whole milliseconds of the last change, else of the creation; 0 when unreadable. */
export const recordUpdatedAtMs = (record: { updatedAt?: unknown; createdAt?: unknown }): number =>
  Math.floor(readTimestampMillis(record.updatedAt || record.createdAt));
