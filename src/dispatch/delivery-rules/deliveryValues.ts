import { toISODateString } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readTimestampDate } from '@/core/time/timestamps';

/** Comparison form of a delivery status: upper case, "_", "-" and runs of blanks as one blank; accents stay. */
export function normalizeStatusText(value: unknown): string {
  return String(value ?? '')
    .toUpperCase()
    .replace(/[\s_-]+/g, ' ')
    .trim();
}

const CALENDAR_DATE = /^\d{4}-\d{2}-\d{2}$/;

/** Local day of a stored moment, YYYY-MM-DD; "" when it can't be read. */
export function toLocalDateKey(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : '';
  return CALENDAR_DATE.test(text) ? text : toISODateString(readTimestampDate(value));
}

/** Amount of a number or a text with thousands and decimal marks; 0 when it can't be read. */
export function parseAmount(value: unknown): number {
  if (typeof value !== 'string') return toFiniteNumber(value);
  const marks = value.replace(/[^\d.,-]/g, '');
  const withoutThousands = marks.includes(',') ? marks.replaceAll('.', '') : marks;
  return toFiniteNumber(withoutThousands.replace(',', '.'));
}

const CAUSE_LABELS: ReadonlyMap<string, string> = new Map([
  ['NO_EN_CAJA_PICKING', 'Faltante Bodega'],
  ['NO_SALIO_BODEGA', 'No salió de bodega'],
  ['MAL_EMPACADO', 'Mal empacado'],
  ['CLIENTE_SIN_DINERO', 'No alcanza dinero'],
  ['AVERIA_RUTA', 'Avería'],
  ['CLIENTE_NO_PIDIO', 'No pidió'],
  ['PRECIO_NO_ACORDADO', 'Precio mal'],
  ['OK', 'Completo'],
]);

/** Readable cause of a line that was not delivered in full. */
export function getIncidentCauseLabel(code: string | undefined): string {
  return CAUSE_LABELS.get(code ?? '') ?? (code || '-');
}
