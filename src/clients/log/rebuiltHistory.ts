/*
 * Derives log entries for one client from its delivery records and orders, without reading or
 * writing anything itself. Deliveries go first: the latest record of each order decides, and an
 * order it has explained is skipped when the orders' own states are read. Comments on invoices are
 * added independently of that. Each id is "rebuild-" plus a source id, so the same record gets the
 * same id on each run and isRebuilt can recognise it; the origins are worded so that the tests in
 * logEntries.ts sort them correctly.
 */
import type { ClienteComentario } from '@/core/records/clienteComentario';
import { isAnnulledOrRefusedState } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { RegistroEntrega } from '@/core/records/registroEntrega';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampDate, readTimestampMillis } from '@/core/time/timestamps';

// What a client's deliveries and orders tell, as entries of its log that are never stored.

type HistoryKind = 'PARCIAL' | 'REENVIO' | 'ANULADO';

interface HistoryInput {
  /** The client's own, in the order in which they were read. */
  deliveries: readonly RegistroEntrega[];
  /** The client's own. */
  orders: readonly Pedido[];
  clientName: string;
  /**
   * Dates an entry whose source has no date. Being passed in, it keeps the result dependent on the
   * input alone.
   */
  now: Date;
}

/**
 * Keys are upper case, as stateOf gives them. A final state that isn't listed yields no entry.
 */
const KIND_OF_DELIVERY = new Map<string, HistoryKind>([
  ['ENTREGADO_PARCIAL', 'PARCIAL'],
  ['PARCIAL', 'PARCIAL'],
  ['NO_ENTREGADO', 'REENVIO'],
  ['RECHAZADO', 'ANULADO'],
]);

/**
 * Has no key for refusals, because orderKind reads those from the order's `estado` before it looks
 * here.
 */
const KIND_OF_ORDER_DELIVERY = new Map<string, HistoryKind>([
  ['REENVIO', 'REENVIO'],
  ['NO_ENTREGADO', 'REENVIO'],
  ['ENTREGADO_PARCIAL', 'PARCIAL'],
  ['PARCIAL', 'PARCIAL'],
]);

/**
 * A cause without a label is shown with spaces for its underscores, so a new cause still reads as
 * text.
 */
const CAUSE_LABELS = new Map([
  ['CLIENTE_SIN_DINERO', 'Cliente sin dinero'],
  ['NO_SALIO_BODEGA', 'No salió de bodega'],
  ['MAL_EMPACADO', 'Mal empacado'],
  ['AVERIA_RUTA', 'Avería en ruta'],
  ['CLIENTE_NO_PIDIO', 'Cliente no pidió'],
  ['PRECIO_NO_ACORDADO', 'Precio no acordado'],
]);

/** "Anulación: " and the like, which the kind already says. */
const LEADING_KIND = /^\s*(?:reprogramaci[oó]n|reenv[ií]o|anulaci[oó]n|rechazo)\s*:\s*/i;

const stateOf = (value: unknown) => toTrimmedText(value).toUpperCase();

/** Invoice numbers by order id; an order without one goes by its id. */
export function invoiceNumbers(orders: readonly Pedido[]): Map<string, string> {
  return new Map(orders.map(({ id, facturaNum }) => [id, toTrimmedText(facturaNum || id)]));
}

/**
 * Records without an order are left out, since nothing could link their entry to an invoice.
 */
function latestOfEachOrder(deliveries: readonly RegistroEntrega[]): RegistroEntrega[] {
  const latest = new Map<string, RegistroEntrega>();
  for (const record of deliveries) {
    const { pedidoId, fecha } = record;
    if (!pedidoId) continue;
    const held = latest.get(pedidoId);
    // With equal dates the record read later wins, which is why the order of the input matters.
    if (!held || readTimestampMillis(fecha) >= readTimestampMillis(held.fecha)) {
      latest.set(pedidoId, record);
    }
  }
  return [...latest.values()];
}

/** Why lines came short, each reason once. */
function shortLineReasons({ items }: RegistroEntrega): string {
  // A line counts as short when less was delivered than asked for, such as 3 of 5. Missing amounts
  // count as 0, so a line with neither amount isn't short.
  const reasons = (items ?? [])
    .filter((line) => Number(line.cantidadEntregada ?? 0) < Number(line.cantidadSolicitada ?? 0))
    .map(({ causaNovedad }) => toTrimmedText(causaNovedad))
    .filter((cause) => cause && cause !== 'OK')
    .map((cause) => CAUSE_LABELS.get(cause) ?? cause.replaceAll('_', ' '));
  // Repeats are removed after labelling, so two lines with MAL_EMPACADO give "Mal empacado" once.
  return [...new Set(reasons)].join(' | ');
}

/**
 * For a partial delivery the lines give the reason and the remarks become a comment. For the other
 * kinds the remarks are the reason, less a leading kind: "Rechazo: local cerrado" on a refused
 * delivery gives "ANULADO | Motivo: local cerrado". An empty part adds nothing to the text, its
 * heading included.
 */
function deliveryText(kind: HistoryKind, record: RegistroEntrega): string {
  const remarks = toTrimmedText(record.observaciones);
  const isPartial = kind === 'PARCIAL';
  const reason = isPartial ? shortLineReasons(record) : remarks.replace(LEADING_KIND, '').trim();
  const note = isPartial ? remarks : '';
  if (!reason && !note) return `${kind} | Motivo: Sin detalle`;
  return `${kind}${reason && ` | Motivo: ${reason}`}${note && ` | Comentario: ${note}`}`;
}

/**
 * A voided or refused order is ANULADO whatever its delivery status says.
 */
function orderKind({ estado, entregaInfo }: Pedido): HistoryKind | undefined {
  if (isAnnulledOrRefusedState(estado)) return 'ANULADO';
  return KIND_OF_ORDER_DELIVERY.get(stateOf(entregaInfo?.status));
}

/** Entries for partial, repeated and refused deliveries, for voided orders, and for the comments on invoices. */
export function rebuildHistory(input: HistoryInput): ClienteComentario[] {
  const { deliveries, orders, clientName, now } = input;
  const numbers = invoiceNumbers(orders);
  const entries: ClienteComentario[] = [];
  const toldByDelivery = new Set<string>();

  for (const record of latestOfEachOrder(deliveries)) {
    const kind = KIND_OF_DELIVERY.get(stateOf(record.estadoFinal));
    // Leaving before the order is marked as told lets the order's own state still produce an entry
    // below.
    if (!kind) continue;
    toldByDelivery.add(record.pedidoId);
    entries.push({
      id: `rebuild-entrega-${record.id}`,
      origen: 'ENTREGA_RECONSTRUIDA',
      comentario: deliveryText(kind, record),
      usuario: firstFilledText(record.entregadorNombre, record.entregadorId),
      usuarioId: record.entregadorId,
      pedidoId: record.pedidoId,
      facturaNum: numbers.get(record.pedidoId) || record.facturaNum,
      clienteNombre: record.clienteNombre || clientName || 'Cliente',
      fecha: record.fecha || now.toISOString(),
      createdAt: null,
    });
  }

  for (const order of orders) {
    // Shared by both entries an order can yield. The date is the last update, else the order's own
    // date, else `now`.
    const common = {
      usuario: firstFilledText(
        order.updatedBy,
        order.vendedorNombre,
        order.creadoPorNombre,
        order.creadoPor,
        order.updatedById,
      ),
      usuarioId: order.updatedById,
      pedidoId: order.id,
      facturaNum: numbers.get(order.id),
      clienteNombre: order.clienteNombre || clientName || 'Cliente',
      fecha: readTimestampDate(order.updatedAt)?.toISOString() || order.fecha || now.toISOString(),
      createdAt: null,
    };
    // Prevents a second entry about the same event when a delivery has told it already.
    const kind = toldByDelivery.has(order.id) ? undefined : orderKind(order);
    if (kind) {
      const reason = firstFilledText(order.novedadObservacion, order.motivo);
      entries.push({
        ...common,
        id: `rebuild-pedido-${order.id}`,
        origen: 'PEDIDO_RECONSTRUIDO',
        comentario: `${kind} | Motivo: ${reason || 'Sin motivo registrado'}`,
      });
    }
    // Added whether or not the order has a kind. A voided order P7 with a note gives both
    // rebuild-pedido-P7 and rebuild-factura-comment-P7; the separate ids keep one from replacing
    // the other in mergeLog.
    const comentario = firstFilledText(order.notas, order.comentario);
    if (comentario) {
      entries.push({
        ...common,
        id: `rebuild-factura-comment-${order.id}`,
        origen: 'COMENTARIO_FACTURA_RECONSTRUIDO',
        comentario,
      });
    }
  }
  // Unsorted: deliveries first, then orders. mergeLog puts them in order of date.
  return entries;
}
