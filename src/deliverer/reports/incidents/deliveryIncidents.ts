/*
 * Builds the list of delivery incidents from three sources: delivery records, manual returns, and
 * orders whose state alone tells of a problem. `mergeDeliveryIncidents` is the way in: it first
 * reduces the records to the latest of each kind, then uses them to decide which orders still need
 * an incident of their own. Each source has its own converter to the common `NovedadEntrega`
 * shape, and all share the reading of dates and manifests. The result is sorted once, after the
 * three lists are joined.
 */
import { readCalendarDate } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { rememberForList } from '@/core/lists/rememberForList';
import { requestedUnits } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { LineaEntrega } from '@/core/records/registroEntrega';
import { normalizeStatusCode } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import { invoicedUnitPrice, isShort } from '@/deliverer/checkout/deliveryLines';
import {
  type ManifestNumbers,
  manifestOfIncident,
} from '@/deliverer/reports/incidents/manifestNumbers';
import type { Devolucion } from '@/deliverer/reports/incidents/manualReturn';
import {
  getDeliveryMillis,
  type StoredDeliveryRecord,
} from '@/dispatch/delivery-rules/deliveryRecords';

/** An incident's line; `causaNovedad` may hold the reason in words. */
export type IncidentLine = Pick<
  LineaEntrega,
  'sku' | 'nombre' | 'cantidadSolicitada' | 'cantidadEntregada' | 'precio'
> & { causaNovedad: string };

/** One incident of the report. Amounts in pesos. */
export interface NovedadEntrega {
  /** Id of the delivery record, return or order that it comes from. */
  id: string;
  /**
   * Incidents read from an order's state count as 'ENTREGA' too; `fuenteOrigen` tells them apart
   * from those with a delivery record.
   */
  origen: 'ENTREGA' | 'MANUAL';
  fuenteOrigen: 'REGISTRO_ENTREGA' | 'MANUAL' | 'CAMBIO_ESTADO_PEDIDO';
  /** Null when the source's can't be read; the start of the day when it names no time. */
  fecha: Date | null;
  /**
   * False just for text that is a bare YYYY-MM-DD day. It stays true for a date that can't be
   * read, so check `fecha` as well.
   */
  hasTime: boolean;
  clienteId?: string;
  clienteNombre?: string;
  pedidoId?: string;
  manifiestoId?: string;
  /** '' when unknown. */
  numeroManifiesto: string;
  entregadorNombre?: string;
  tipoNovedad: 'PARCIAL' | 'RECHAZADO' | 'NO_ENTREGADO' | 'ANULADO' | 'DEVOLUCION_MANUAL';
  estadoFinal?: string;
  observaciones?: string;
  /** Of a manual return: what the client had, and what of it was kept. */
  items: IncidentLine[];
  /**
   * Value of the units asked for; for a manual return, the stored total.
   */
  montoOriginal: number;
  /** What stayed with the client. */
  montoFinal: number;
  /**
   * For a manual return this is the stored amount, not a sum over `items`.
   */
  montoAfectado: number;
  /** Cause codes or reasons in words. */
  causas: string[];
  /** The stored return of a manual incident. */
  devolucion?: Devolucion;
  /**
   * Undefined when no order in the list has the incident's order id.
   */
  pedidoRef?: Pedido;
}

const CALENDAR_DAY = /^\d{4}-\d{2}-\d{2}$/;

/**
 * JavaScript reads a bare day as midnight UTC, which in Colombia is still the evening before;
 * adding T00:00 makes it local midnight. A space before the time becomes the T of the ISO form, so
 * '2024-05-03 14:30' is read as local time. Text that still fails is tried again with slashes.
 * Blank text and values that aren't text go to `readTimestampMillis`.
 */
function readIncidentDate(stored: unknown): Pick<NovedadEntrega, 'fecha' | 'hasTime'> {
  const text = typeof stored === 'string' ? stored.trim() : '';
  const hasTime = !CALENDAR_DAY.test(text);
  const millis = text
    ? Date.parse(hasTime ? text.replace(' ', 'T') : `${text}T00:00`) ||
      Date.parse(text.replaceAll('-', '/'))
    : readTimestampMillis(stored);
  // NaN and 0 both end as null, so a zero timestamp counts as no date.
  return { fecha: millis ? new Date(millis) : null, hasTime };
}

/**
 * Ten units asked for and seven delivered at 2000 are worth 20000 and 14000, which `amounts` turns
 * into 6000 affected.
 */
const worth = (lines: readonly IncidentLine[], units: 'cantidadSolicitada' | 'cantidadEntregada') =>
  lines.reduce((sum, line) => sum + line[units] * line.precio, 0);

const amounts = (montoOriginal: number, montoFinal: number) => ({
  montoOriginal,
  montoFinal,
  montoAfectado: montoOriginal - montoFinal,
});

/**
 * `latestRecords` and `fromRecord` both compare the outcome of a record in this form, so they
 * agree on variants of the same code.
 */
const outcomeCode = readOnce(normalizeStatusCode);

/**
 * Outcomes of a record outside this list are reported as partial.
 */
const FAILED_OUTCOMES = ['RECHAZADO', 'NO_ENTREGADO'] as const;

/** Several reasons of the deliverer's share one cause; the observation says which one it was. */
function applyIncidentReason(
  items: readonly IncidentLine[],
  observaciones: string,
): IncidentLine[] {
  // 'Anulación: local cerrado' gives 'local cerrado'. Case and the accent don't matter, and the
  // reason may run over several lines. A prefix with nothing after it doesn't match, so the lines
  // keep their code.
  const reason = /^(?:Reprogramaci[oó]n|Anulaci[oó]n)\s*:\s*(.+)$/is.exec(
    observaciones.trim(),
  )?.[1];
  // Just the lines with the shared code take the reason; a line with a more exact cause keeps it.
  // Changed lines are copies, so the stored record stays intact.
  return items.map((line) =>
    reason && line.causaNovedad === 'CLIENTE_NO_PIDIO' ? { ...line, causaNovedad: reason } : line,
  );
}

/** One record for each order, outcome and local day: the latest. */
const latestRecords = rememberForList((records: readonly StoredDeliveryRecord[]) => {
  const latest = new Map<string, StoredDeliveryRecord>();
  for (const record of records) {
    // Full deliveries leave here, before any later step sees them.
    if (outcomeCode(record.estadoFinal) === 'ENTREGADO_TOTAL') continue;
    const day = readCalendarDate(readIncidentDate(record.fecha).fecha);
    // The outcome is part of the key, so an order both partial and refused on one day keeps two
    // records.
    const key = [record.pedidoId, outcomeCode(record.estadoFinal), day].join('|');
    const rival = latest.get(key);
    // On equal times the record that comes later in the list wins.
    if (!rival || getDeliveryMillis(record) >= getDeliveryMillis(rival)) latest.set(key, record);
  }
  return [...latest.values()];
});

function fromRecord(
  record: StoredDeliveryRecord,
  order: Pedido | undefined,
  numbers: ManifestNumbers,
): NovedadEntrega {
  const { id, clienteId, clienteNombre, pedidoId, estadoFinal, observaciones } = record;
  const failure = FAILED_OUTCOMES.find((outcome) => outcome === outcomeCode(estadoFinal));
  const items = failure ? applyIncidentReason(record.items, observaciones) : record.items;
  // As a set, a cause shared by several lines counts once for the incident.
  const causes = new Set(items.map((line) => line.causaNovedad));
  // `items` already carries the replaced reasons, so the causes listed agree with the lines shown.
  // Empty causes and 'OK' are left out, which means the list may be empty.
  return {
    id,
    clienteId,
    clienteNombre,
    pedidoId,
    estadoFinal,
    observaciones,
    items,
    ...readIncidentDate(record.fecha),
    ...manifestOfIncident(record, order, numbers),
    ...amounts(worth(items, 'cantidadSolicitada'), worth(items, 'cantidadEntregada')),
    origen: 'ENTREGA',
    fuenteOrigen: 'REGISTRO_ENTREGA',
    entregadorNombre: record.entregadorNombre || record.entregadorId,
    tipoNovedad: failure ?? 'PARCIAL',
    causas: [...causes].filter((cause) => cause && cause !== 'OK'),
    pedidoRef: order,
  };
}

function fromReturn(
  stored: Devolucion,
  order: Pedido | undefined,
  numbers: ManifestNumbers,
): NovedadEntrega {
  const { id, clienteId, clienteNombre, pedidoId, montoTotal, montoDevuelto } = stored;
  // Lines store what was returned, while an incident's line holds what was kept: 10 had and 3
  // returned becomes 7. The final amount stops at 0, so a return of 80 on a total of 50 gives 0
  // final and 80 affected, and the two no longer add up to the original.
  return {
    id,
    clienteId,
    clienteNombre,
    pedidoId,
    ...readIncidentDate(stored.fecha),
    ...manifestOfIncident(stored, order, numbers),
    origen: 'MANUAL',
    fuenteOrigen: 'MANUAL',
    entregadorNombre: stored.responsable || '-',
    tipoNovedad: stored.tipoDevolucion === 'PARCIAL' ? 'PARCIAL' : 'DEVOLUCION_MANUAL',
    estadoFinal: stored.estado,
    observaciones: stored.motivoDetalle,
    items: stored.productos.map((line) => ({
      sku: line.sku,
      nombre: line.nombre,
      cantidadSolicitada: line.cantidadOriginal,
      cantidadEntregada: line.cantidadOriginal - line.cantidadDevuelta,
      precio: line.precioUnitario,
      causaNovedad: line.motivoProducto,
    })),
    montoOriginal: montoTotal,
    montoFinal: Math.max(0, montoTotal - montoDevuelto),
    montoAfectado: montoDevuelto,
    causas: [stored.motivoPrincipal].filter(Boolean),
    devolucion: stored,
    pedidoRef: order,
  };
}

/** What an order's state alone tells; null when all is well with it. */
function typeByState({ estado, entregaInfo }: Pedido) {
  if (estado === 'ANULADO' || estado === 'RECHAZADO') return estado;
  // A delivered order counts just when its delivery info says that it was partial.
  return estado === 'ENTREGADO' && entregaInfo?.status === 'ENTREGADO_PARCIAL' ? 'PARCIAL' : null;
}

function linesByState(order: Pedido, isPartial: boolean, cause: string): IncidentLine[] {
  // An order's own lines don't say what was handed over; the copy of its delivery does.
  const delivered = isPartial ? order.registroEntrega?.items : undefined;
  // An empty copy is treated like a missing one, and the order's own lines are used.
  if (delivered?.length) {
    return delivered.map((line) => {
      const units = {
        cantidadSolicitada: requestedUnits(line),
        cantidadEntregada: toFiniteNumber(line.cantidadEntregada),
      };
      // With the copy at hand each line is judged by itself: those that fell short carry the
      // cause, the others 'OK'.
      return {
        ...units,
        sku: line.sku ?? '',
        nombre: line.nombre ?? '',
        precio: toFiniteNumber(line.precio),
        causaNovedad: isShort(units) ? cause : 'OK',
      };
    });
  }
  // Here every line carries the cause, whether or not it fell short. Units delivered are 0 for a
  // refused or annulled order, whatever the line says.
  return (order.items ?? []).map((line) => ({
    sku: line.sku ?? '',
    nombre: line.nombre || line.name || '',
    cantidadSolicitada: requestedUnits(line),
    cantidadEntregada: isPartial ? toFiniteNumber(line.cantidadEntregada) : 0,
    precio: invoicedUnitPrice(
      line,
      requestedUnits(line),
      toFiniteNumber(line.precio ?? line.price),
    ),
    causaNovedad: cause,
  }));
}

function fromOrderState(
  order: Pedido,
  type: NovedadEntrega['tipoNovedad'],
  numbers: ManifestNumbers,
): NovedadEntrega {
  const isPartial = type === 'PARCIAL';
  const cause = isPartial ? 'ENTREGA_PARCIAL' : 'ANULACION_DIRECTA';
  const items = linesByState(order, isPartial, cause);
  // The order's total comes first, and the sum of its lines stands in when that is 0. The final
  // amount is always summed from the lines: an annulled order of 50000 ends with 0 final and 50000
  // affected.
  return {
    ...readIncidentDate(order.fecha),
    ...manifestOfIncident({ pedidoId: order.id }, order, numbers),
    ...amounts(
      toFiniteNumber(order.total) || worth(items, 'cantidadSolicitada'),
      worth(items, 'cantidadEntregada'),
    ),
    id: order.id,
    origen: 'ENTREGA',
    fuenteOrigen: 'CAMBIO_ESTADO_PEDIDO',
    pedidoId: order.id,
    clienteId: order.clienteId,
    clienteNombre: order.clienteNombre || 'Sin nombre',
    entregadorNombre: order.entregaInfo?.entregadorId,
    tipoNovedad: type,
    estadoFinal: order.entregaInfo?.status || order.estado,
    observaciones:
      order.novedadObservacion || (isPartial ? 'Entrega parcial' : `Pedido ${type.toLowerCase()}`),
    items,
    causas: [cause],
    pedidoRef: order,
  };
}

/** Every delivery that didn't end in full, newest first; those without a date last. */
export function mergeDeliveryIncidents(
  records: readonly StoredDeliveryRecord[],
  returns: readonly Devolucion[],
  orders: readonly Pedido[],
  numbers: ManifestNumbers,
): NovedadEntrega[] {
  const kept = latestRecords(records);
  // Built from the kept records, so an order whose records are all full deliveries isn't in it and
  // can still be reported by its state.
  const recorded = new Set(kept.map(({ pedidoId }) => toTrimmedText(pedidoId)));
  const returned = new Set(returns.map(({ pedidoId }) => pedidoId.trim()));
  const named = new Map<string, Pedido>();
  const byState: NovedadEntrega[] = [];
  for (const order of orders) {
    // Orders are indexed just where a record or return will look them up; an incident by state
    // already has its order in hand.
    if (recorded.has(order.id) || returned.has(order.id)) named.set(order.id, order);
    const type = typeByState(order);
    // A record tells more than the state, so it takes the order's place. A manual return doesn't:
    // its order may appear once as a return and once by state.
    if (type && !recorded.has(order.id)) byState.push(fromOrderState(order, type, numbers));
  }
  const timeOf = ({ fecha }: NovedadEntrega) => fecha?.getTime() ?? 0;
  // The lookups must trim the order id just as the sets above do, or an incident would lose its
  // order.
  return [
    ...kept.map((record) => fromRecord(record, named.get(toTrimmedText(record.pedidoId)), numbers)),
    ...returns.map((stored) => fromReturn(stored, named.get(stored.pedidoId.trim()), numbers)),
    ...byState,
  ].sort((a, b) => timeOf(b) - timeOf(a));
}
