import { isDateInRange } from '@/core/calendar/calendarDates';
import { formatDay, formatMoment } from '@/core/formatting/dateFormats';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import { isAnnulledAsWritten } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import { authorOf } from '@/kpi/engine/metrics/clients/commentAuthors';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import type { MetricTable } from '@/kpi/engine/metrics/operations/metricTable';
import {
  contextClientId,
  isInPeriodByTimestamp,
} from '@/kpi/engine/metrics/operations/workingSets';
import {
  type ContactRecord,
  compactRecords,
  isMerchandiserVisit,
  isNoSaleVisit,
  noSaleReason,
  recordText,
  recordTimestampMs,
} from '@/kpi/engine/metrics/recordReaders';
import { isReturnedOrRefused, plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import { clientsByIdOrCode, segmentOf } from '@/kpi/engine/metrics/sales/recordLookups';
import { highestBy, highestKey, tallySliced } from '@/kpi/engine/metrics/sales/tallies';
import { countSliced, forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

interface Contact {
  /** Milliseconds; 0 when the record doesn't say. */
  time: number;
  text: string;
}

const NO_DATE = 'Fecha no disponible';
const NO_INTERACTION = 'Sin interacciones registradas';

/** The newest record that `concerns` holds for and that has a text; of equal times the first. */
function* latestContact<T extends ContactRecord>(
  records: readonly T[],
  concerns: (record: T) => unknown,
  textOf: (record: T) => string,
): Sliced<Contact | undefined> {
  let latest: Contact | undefined;
  yield* forEachSliced(records, (record) => {
    if (!concerns(record)) return;
    const time = recordTimestampMs(record);
    const text = !latest || time > latest.time ? textOf(record) : '';
    if (text) latest = { time, text };
  });
  return latest;
}

const newestOf = (...contacts: (Contact | undefined)[]) =>
  highestBy(contacts, (contact) => contact?.time ?? -1);

/** The text, captioned "05/03/2026 14:07". */
function withMoment({ text, time }: Contact): string {
  const clock = formatMoment(time, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' });
  return `${text}|||${time ? `${formatDay(time)} ${clock}` : NO_DATE}`;
}

const labelled = (label: string, text: string) => text && `${label}: ${text}`;

const isVisitTo = (visit: VisitaCliente, client: string) =>
  toTrimmedText(visit.clienteCodigo) === client ||
  toTrimmedText(visit.clienteId) === client ||
  toTrimmedText(visit.codigo_cliente) === client;

function isWrittenInPeriod(
  comment: ContactRecord,
  { startDate = '', endDate = '' }: KpiContext,
): boolean {
  const moment = comment.fecha || comment.createdAt || comment.timestamp || comment.fechaRegistro;
  return (
    isDateInRange(moment, startDate, endDate) || isInPeriodByTimestamp(moment, startDate, endDate)
  );
}

function orderFeedback(order: Pedido): string {
  const text = recordText(order);
  if (isReturnedOrRefused(order)) {
    return labelled('DEVOLUCIÓN', [order.motivoRechazo, text].filter(Boolean).join(' - '));
  }
  const atDelivery = order.estado === 'ENTREGADO' && order.entregaInfo?.comentario;
  return atDelivery ? labelled('ENTREGA', atDelivery) : labelled('PEDIDO', text);
}

function visitFeedback(visit: VisitaCliente): string {
  if (isMerchandiserVisit(visit)) return labelled('Visita Mercadeo', recordText(visit));
  return labelled(isNoSaleVisit(visit) ? 'NO VENTA' : 'VISITA', recordText(visit));
}

/** Latest comment, feedback, order state and contact, invoices, and the segment outside a client scope. */
export const CLIENT_CONTACT_METRICS: MetricTable = {
  /** The segment that bought most. */
  *cli_segmento(sets, { clientes }) {
    const clients = clientsByIdOrCode(clientes);
    const segmentOfOrder = (order: Pedido) => segmentOf(clients.get(order.clienteId));
    return (
      highestKey(yield* tallySliced(yield* sets.effectiveOrders(), segmentOfOrder, plainTotal)) ??
      'Sin Segmento'
    );
  },

  *cli_total_facturas(sets) {
    const orders = yield* sets.periodOrders();
    return yield* countSliced(
      orders,
      ({ estado }) => estado === 'ENTREGADO' || estado === 'FACTURADO',
    );
  },

  *cli_ultimo_estado_pedido(sets) {
    const stateOf = (order: Pedido) => order.estado || 'Desconocido';
    const latest = yield* latestContact(yield* sets.periodOrders(), () => true, stateOf);
    if (!latest) return 'Sin Pedidos en el periodo';
    return latest.time > 0 ? `${latest.text}|||${formatDay(latest.time)}` : latest.text;
  },

  /** What the office wrote last in the period. */
  *cli_ultimo_comentario(sets, context) {
    const client = yield* contextClientId(context, sets);
    if (!client) return 'Sin cliente identificado';
    const isOfOffice = (comment: ClienteComentario) =>
      (comment.clienteId === client || comment.clienteCodigo === client) &&
      comment.origen !== 'VISITA' &&
      isWrittenInPeriod(comment, context) &&
      !authorOf(comment, context.adminUsers).worksInField;
    const latest = yield* latestContact(
      compactRecords(context.allComentarios),
      isOfOffice,
      (comment) => {
        const text = recordText(comment);
        const saysSomething = text.length > 1 && text !== 'Sin texto';
        return saysSomething ? `${text}|||${authorOf(comment, context.adminUsers).name}` : '';
      },
    );
    if (!latest) return 'Sin comentarios administrativos en el periodo';
    return `${latest.text} • ${latest.time ? formatDay(latest.time, 'plain') : NO_DATE}`;
  },

  /** What anybody wrote last in the period, on an order, a visit or in the client's log. */
  *ven_ultimo_feedback(sets, context) {
    const client = toTrimmedText(yield* contextClientId(context, sets));
    const isOfClient = (id: string | undefined) => !client || toTrimmedText(id) === client;
    const latest = newestOf(
      yield* latestContact(
        yield* sets.periodOrders(),
        (order) => isOfClient(order.clienteId),
        orderFeedback,
      ),
      yield* latestContact(
        yield* sets.periodVisits(),
        (visit) => !client || isVisitTo(visit, client),
        visitFeedback,
      ),
      yield* latestContact(
        compactRecords(context.allComentarios),
        (comment) =>
          comment.origen !== 'VISITA_PROGRAMADA' &&
          isOfClient(comment.clienteId || comment.clienteCodigo) &&
          isWrittenInPeriod(comment, context),
        (comment) => labelled(authorOf(comment, context.adminUsers).label, recordText(comment)),
      ),
    );
    return latest ? withMoment(latest) : 'Sin feedback reciente en el periodo';
  },

  /** The last sale or seller's visit, of any date. */
  *cli_ultima_interaccion(sets, context) {
    const client = toTrimmedText(yield* contextClientId(context, sets));
    if (!client) return NO_INTERACTION;
    const latest = newestOf(
      yield* latestContact(
        sets.orders,
        (order) => toTrimmedText(order.clienteId || order.clienteCodigo) === client,
        (order) => (isAnnulledAsWritten(order) ? 'Pedido Anulado' : 'Venta'),
      ),
      yield* latestContact(
        sets.visits,
        (visit) => !isMerchandiserVisit(visit) && isVisitTo(visit, client),
        (visit) => (isNoSaleVisit(visit) ? `No Venta: ${noSaleReason(visit)}` : 'Visita'),
      ),
    );
    return latest?.time ? withMoment(latest) : NO_INTERACTION;
  },
};
