import type { DocumentData } from 'firebase/firestore';
import { todayLocalISODate, toISODateString } from '@/core/calendar/calendarDates';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { Pedido } from '@/core/records/orderRecord';
import type {
  FacturaCompra,
  PurchaseInvoiceState,
  PurchasePaymentTerm,
} from '@/core/records/purchaseRecords';
import { readStoredComment } from '@/core/records/storedComment';
import { readStoredOrder } from '@/core/records/storedOrder';
import { readStoredPurchaseLines } from '@/core/records/storedPurchaseLines';
import { readStoredVisit } from '@/core/records/storedVisit';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { readTimestampDate, readTimestampMillis, type TimestampLike } from '@/core/time/timestamps';

/** The four lists that are kept in step with the database for a whole session. */
export type HistoricalCollectionKey = 'pedidos' | 'visitas' | 'facturasCompra' | 'comentarios';

export interface HistoricalDocument {
  id: string;
  data: DocumentData;
}

/** Also while they are still being read. */
export type HistoricalDocuments = HistoricalDocument[] | Promise<HistoricalDocument[]>;

export interface HistoricalChange extends HistoricalDocument {
  type: 'added' | 'modified' | 'removed';
}

/** An order as the App's list holds it. */
export type HistoricalOrder = Pedido & {
  /** The order's day at 12:00 local time. */
  _dateObj: Date;
};

/** The first text or number that isn't blank, as it is stored; "" when there is none. */
function firstText(...values: readonly unknown[]): string {
  for (const value of values) {
    if (typeof value === 'string' && value.trim()) return value;
    if (typeof value === 'number' && Number.isFinite(value)) return String(value);
  }
  return '';
}

const trimmedText = (...values: readonly unknown[]) => firstText(...values).trim();

/** Undefined for anything but a finite number or the text of one. */
function readNumber(value: unknown): number | undefined {
  const isReadable = typeof value === 'number' || (typeof value === 'string' && value.trim());
  const number = isReadable ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : undefined;
}

/** The moment of a database timestamp; null for anything else, and while the server's time is still to come. */
function createdMoment(value: unknown): Date | null {
  return typeof value === 'object' ? readTimestampDate(value) : null;
}

const twoDigits = (number: number) => String(number).padStart(2, '0');

/** A day as text; older documents hold a timestamp in its place. */
function firstDay(...values: readonly unknown[]): string {
  for (const value of values) {
    const day = typeof value === 'object' ? toISODateString(value) : firstText(value);
    if (day) return day;
  }
  return '';
}

/** The day at 12:00 local time; now for a text that isn't three numbers. */
function noonOf(day: string): Date {
  const [year, month, date, ...rest] = day.split('-').map(Number);
  if (!year || !month || !date || rest.length) return new Date();
  return new Date(year, month - 1, date, 12);
}

/** Fills the defaults that every reader of the order list relies on; `comentario` and `notas` hold the same text. */
export function normalizeHistoricalOrder(stored: { id: string } & DocumentData): HistoricalOrder {
  const document = readStoredOrder(stored);
  const created = createdMoment(document.createdAt);
  const fecha =
    firstDay(
      document.fecha,
      document.fechaPedido,
      document.fecha_factura,
      document.fechaCreacion,
    ) || toISODateString(created);
  const note = firstText(document.notas, document.comentario);
  return {
    ...document,
    clienteId: firstText(
      document.clienteId,
      document.clienteCodigo,
      document.cliente_id,
      document.ClienteId,
      document.codigoCliente,
      document.codigo_cliente,
      document.clienteNit,
      document.nit,
    ),
    fecha,
    hora:
      firstText(document.hora) ||
      (created ? `${twoDigits(created.getHours())}:${twoDigits(created.getMinutes())}` : ''),
    _dateObj: noonOf(fecha),
    items: document.items ?? [],
    comentario: note,
    notas: note,
    total: readNumber(document.total) ?? 0,
    creadoPor: firstText(document.creadoPor) || 'Sistema',
    estado: firstText(document.estado) || 'Facturado',
    formaDePago: firstText(document.formaDePago) || 'fp-1',
    formaDePagoNombre: firstText(document.formaDePagoNombre) || 'N/A',
  };
}

function paymentTerm(...values: readonly unknown[]): PurchasePaymentTerm | undefined {
  const term = trimmedText(...values).toUpperCase();
  if (term === 'CONTADO') return 'CONTADO';
  return term === 'CREDITO' || term === 'CRÉDITO' ? 'CREDITO' : undefined;
}

function readFlag(value: unknown): boolean | undefined {
  if (value === true || value === 'true' || value === 1 || value === '1') return true;
  if (value === false || value === 'false' || value === 0 || value === '0') return false;
  return undefined;
}

function keepMoment(value: unknown): TimestampLike | undefined {
  const isMoment =
    value === null ||
    typeof value === 'string' ||
    typeof value === 'number' ||
    value instanceof Date ||
    (typeof value === 'object' && ('toMillis' in value || 'toDate' in value));
  return isMoment ? (value as TimestampLike) : undefined;
}

/** For older invoices that don't say what was paid; purchasing's `readPaidAmount` has the same rule. */
function paidByState(estado: string, total: number, balance = total): number {
  if (estado.toUpperCase() === 'PAGADO') return total;
  return estado.toUpperCase() === 'PARCIAL' ? Math.max(0, total - Math.max(0, balance)) : 0;
}

/** Keeps only the fields of the record; every other stored field is dropped. */
export function normalizePurchaseInvoice(document: { id: string } & DocumentData): FacturaCompra {
  const { lineas, items } = document;
  const estado = (trimmedText(document.estado) || 'PENDIENTE') as PurchaseInvoiceState;
  const total = readNumber(document.total) ?? 0;
  const balance = readNumber(document.saldoPendiente);
  const montoPagado = readNumber(document.montoPagado) ?? paidByState(estado, total, balance);
  return {
    id: document.id.trim(),
    proveedorContactoId: trimmedText(document.proveedorContactoId),
    proveedor: trimmedText(document.proveedor) || 'Sin Proveedor',
    identificacionProveedor: trimmedText(document.identificacionProveedor),
    telefonoProveedor: trimmedText(document.telefonoProveedor),
    fechaCreacion: trimmedText(document.fechaCreacion) || todayLocalISODate(),
    fechaVencimiento: trimmedText(document.fechaVencimiento) || todayLocalISODate(),
    numeroFactura: trimmedText(document.numeroFactura) || 'S/N',
    numeroRemision: trimmedText(document.numeroRemision),
    tipoPago: paymentTerm(document.tipoPago, document.tipoDePago, document.condicionPago),
    lineas: readStoredPurchaseLines(Array.isArray(lineas) ? lineas : items),
    total,
    estado,
    montoPagado,
    saldoPendiente: balance ?? Math.max(0, total - montoPagado),
    fechaUltimoAbono: trimmedText(document.fechaUltimoAbono),
    mercanciaRecibida: readFlag(document.mercanciaRecibida),
    fechaRecepcion: trimmedText(document.fechaRecepcion),
    creadoPor: trimmedText(document.creadoPor, document.updatedBy) || 'Sistema',
    creadoPorId: trimmedText(document.creadoPorId),
    creadoPorNombre: trimmedText(document.creadoPorNombre),
    updatedBy: trimmedText(document.updatedBy, document.creadoPor) || 'Sistema',
    updatedById: trimmedText(document.updatedById),
    createdAt: keepMoment(document.createdAt),
    updatedAt: keepMoment(document.updatedAt),
    guardadoAt: keepMoment(document.guardadoAt),
  };
}

export function normalizeHistoricalVisit(document: { id: string } & DocumentData): VisitaCliente {
  const visit = readStoredVisit(document);
  return {
    ...visit,
    fecha: firstText(visit.fecha) || toISODateString(createdMoment(visit.createdAt)),
  };
}

/** 0 for an entry that names no readable moment. */
export function getCommentSortMillis(comment: ClienteComentario): number {
  const { createdAt, fecha = '' } = comment;
  // A plain date is a local day: read as a moment it would be the evening before.
  const written = /^\d{4}-\d{2}-\d{2}$/.test(fecha) ? noonOf(fecha) : fecha;
  return readTimestampMillis(createdAt) || readTimestampMillis(written);
}

export function normalizeHistoricalComment(
  document: { id: string } & DocumentData,
): ClienteComentario {
  const comment = readStoredComment(document);
  const millis = getCommentSortMillis(comment);
  return {
    ...comment,
    id: document.id,
    fecha: millis > 0 ? new Date(millis).toISOString() : firstText(document.fecha),
    usuario: firstText(document.usuario) || 'Sistema',
  };
}

const CLOCK_TIME = /^(\d{1,2}):(\d{2})(?::(\d{2}))?$/;
/** The twelve-hour form without its dots. */
const HALF_DAY_TIME = /^(\d{1,2}):(\d{2})\s*([ap])\s*m$/i;

/** A time of day as HH:MM:SS; midnight when it can't be read. */
function clockTime(text: string): string {
  const [, hours = '', minutes = '', seconds = '0'] = CLOCK_TIME.exec(text) ?? [];
  if (hours && Number(hours) < 24 && Number(minutes) < 60 && Number(seconds) < 60) {
    return [hours, minutes, seconds].map((part) => part.padStart(2, '0')).join(':');
  }
  const [, hour = '', minute = '', half = ''] = HALF_DAY_TIME.exec(text.replaceAll('.', '')) ?? [];
  if (Number(hour) >= 1 && Number(hour) <= 12 && Number(minute) < 60) {
    const afternoon = half.toLowerCase() === 'p' ? 12 : 0;
    return `${twoDigits((Number(hour) % 12) + afternoon)}:${minute}:00`;
  }
  return '00:00:00';
}

/** Milliseconds of the day at that time, both local; 0 when the day can't be read. */
export function dayAndTimeMillis(day: string | undefined, time: string | undefined): number {
  const date = String(day ?? '').trim();
  if (!date) return 0;
  return new Date(`${date}T${clockTime(String(time ?? '').trim())}`).getTime() || 0;
}

/** Milliseconds by which orders are listed newest first. */
export function getOrderSortMillis(order: Pedido): number {
  const created = readTimestampMillis(order.createdAt);
  if (created > 0) return created;
  return (
    dayAndTimeMillis(order.fecha, order.hora) ||
    readTimestampMillis((order as Partial<HistoricalOrder>)._dateObj)
  );
}

/** Milliseconds by which purchase invoices are listed newest first. */
export function getPurchaseInvoiceSortMillis(invoice: FacturaCompra): number {
  return (
    readTimestampMillis(invoice.updatedAt) ||
    readTimestampMillis(invoice.createdAt) ||
    readTimestampMillis(invoice.fechaCreacion)
  );
}

export function getVisitSortMillis(visit: VisitaCliente): number {
  return dayAndTimeMillis(visit.fecha, visit.hora);
}
