import { toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import type { HistoricalOrder } from '@/core/history/historicalRecords';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { stripAccents } from '@/core/text/foldText';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

const NO_RECORDS: readonly never[] = [];
const compacted = new WeakMap<object, readonly unknown[]>();

/**
 * The list without empty entries, the same one each time; a list that has none is given back itself.
 * [] for anything but a list.
 */
export function compactRecords<T>(
  list: readonly (T | null | undefined)[] | null | undefined,
): readonly T[];
export function compactRecords(list: unknown): readonly unknown[] {
  if (!Array.isArray(list)) return NO_RECORDS;
  let records = compacted.get(list);
  if (!records) {
    // Almost always there is none, and a copy of 50,000 orders would be made for nothing.
    records = list.every(Boolean) ? list : list.filter(Boolean);
    compacted.set(list, records);
  }
  return records;
}

/** The order's lines without empty entries; [] when it has no list of them. */
export function orderLines({ items }: Partial<Pick<Pedido, 'items'>>): readonly ItemPedido[] {
  if (!Array.isArray(items)) return NO_RECORDS;
  return items.every(Boolean) ? items : items.filter(Boolean);
}

const TEXT_FIELDS = [
  'comentarioRegistro',
  'observaciones',
  'comentario',
  'comentarios',
  'texto',
  'notas',
  'notes',
  'description',
  'razon',
  'body',
] as const;

type OlderName = (typeof TEXT_FIELDS)[number] | 'timestamp' | 'created_at' | 'fechaRegistro';

/** What the client's contact metrics look through; each kind is asked for the names of all. */
export type ContactRecord = (Pedido | VisitaCliente | ClienteComentario) &
  Partial<Record<OlderName, unknown>>;

/** The record's free text; "" without one. */
export function recordText(record: ContactRecord): string {
  return firstFilledText(...TEXT_FIELDS.map((field) => record[field]));
}

const statedReason = (visit: VisitaCliente) =>
  visit.motivo || visit.motivoNoVenta || visit.razonNoVenta || visit.motivo_no_venta;

/** "No Venta" when none is given. */
export function noSaleReason(visit: VisitaCliente): string {
  return String(statedReason(visit) || visit.razon || visit.reason || 'No Venta');
}

export const isMerchandiserVisit = ({ tipo }: VisitaCliente): boolean => tipo === 'Mercaderista';

const namesVisitNotMade = rememberByText((state) =>
  /^(PROGRAMAD|PENDIENTE|ACEPTAD|CANCELAD|ANULAD)/i.test(state.trim()),
);

/** Still to come, or called off. */
export const isVisitNotMade = ({ estado }: VisitaCliente): boolean => namesVisitNotMade(estado);

const isNoSaleKind = rememberByText((kind) => /^NO[_ ]VENTA$/i.test(kind.trim()));
const NO_SALE_WORDS = /no venta|no compra|cerrado|no tiene dinero|stock lleno/i;

/** Older no-sales are known by a reason or a comment alone; a merchandiser's visit is booked with both. */
export function isNoSaleVisit(visit: VisitaCliente): boolean {
  if (visit.isNoVenta === true || isNoSaleKind(visit.tipo || visit.type)) return true;
  if (isMerchandiserVisit(visit)) return false;
  if (String(statedReason(visit) || visit.reason || '').length > 2) return true;
  const comment = visit.comentario || visit.texto || visit.comentarioRegistro || visit.notes;
  return NO_SALE_WORDS.test(String(comment ?? ''));
}

/** Whole seconds of a database timestamp, also of one restored from a cache. */
function storedMillis(value: unknown): number | undefined {
  const isStored = typeof value === 'object' && value !== null && 'seconds' in value;
  return isStored ? Number(value.seconds) * 1000 || 0 : undefined;
}

/**
 * Milliseconds; a date without time is its local midnight.
 * 0 when unreadable and, unlike the core's reader, for plain numbers.
 */
export function readTimestampMs(value: unknown): number {
  if (!value) return 0;
  if (value instanceof Date) return value.getTime() || 0;
  const hasTime = typeof value === 'string' && /[T:]/.test(value);
  const moment = hasTime ? Date.parse(value) : storedMillis(value);
  if (moment) return moment;
  const day = toISODateString(value);
  return (day && Date.parse(`${day}T00:00:00`)) || 0;
}

/** Milliseconds of the moment a record was made; 0 without one. */
export function recordTimestampMs(record: ContactRecord): number {
  return (
    readTimestampMs(record.createdAt) ||
    readTimestampMs(record.timestamp) ||
    readTimestampMs(record.created_at) ||
    readTimestampMs(record.fecha)
  );
}

/** The local day of the moment that `readTimestampMs` reads, YYYY-MM-DD; "" without one. */
export function timestampDay(value: unknown): string {
  const millis = readTimestampMs(value);
  return millis ? toISODateString(new Date(millis)) : '';
}

function readDate(value: unknown): Date {
  if (typeof value !== 'string') return new Date(readTimestampMs(value) || Number.NaN);
  const [day = ''] = value.replaceAll('/', '-').split('T');
  if (!/^\s*\d+-\d+-\d+\s*$/.test(day)) return new Date(value);
  // Imported records write the day first.
  return toLocalNoon(/^\s*\d\d?-\d+-\d{4}/.test(day) ? day.split('-').reverse().join('-') : day);
}

/** The value's day at 12:00 local time; null when it names none. */
export function toLocalNoonDate(value: unknown): Date | null {
  const date = readDate(value);
  return Number.isNaN(date.setHours(12, 0, 0, 0)) ? null : date;
}

const orderDates = new WeakMap<Pedido, Date | null>();

/**
 * The order's day at local noon: the one that the App's order list carries, else from its dates.
 * Worked out once for each order.
 */
export function orderDate(order: Pedido & Partial<Pick<HistoricalOrder, '_dateObj'>>): Date | null {
  const carried = order._dateObj;
  if (carried instanceof Date && !Number.isNaN(carried.getTime())) return carried;
  let date = orderDates.get(order);
  if (date === undefined) {
    date = toLocalNoonDate(order.fecha || order.createdAt);
    orderDates.set(order, date);
  }
  return date;
}

const readStatusWord = rememberByText((text) => toTrimmedText(stripAccents(text.toUpperCase())));

/** The order's state in upper case without accents; "" without one. */
function statusWord(order: Pedido): string {
  return readStatusWord(order.status || order.estado || order.estado_pedido || order.currentStatus);
}

const namesUndoneSale = rememberByText((word) =>
  /ANULAD|ANULACION|CANCELAD|DEVOL|RETORNO|RECHAZAD|INACTIV/.test(word),
);

export function isCancelledOrReturned(order: Pedido): boolean {
  return namesUndoneSale(statusWord(order));
}
