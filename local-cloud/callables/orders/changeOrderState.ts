import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';
import { toFiniteNumber } from '@/core/formatting/numbers';
import {
  getInventoryTransition,
  isOnTheRoad,
  NON_STOCK_STATES,
  normalizeOrderState,
} from '@/core/records/orderStates';
import { readStoredOrder } from '@/core/records/storedOrder';
import { readCollected } from '@/dispatch/manifests/manifestOutcome';
import { type Person, requirePerson, textOf } from '../../access/person';
import {
  type Callable,
  CallableError,
  type Fields,
  Moment,
  type Transaction,
  type Value,
} from '../../contract';
import { isRecord, pick, readRequest, recordOf, recordsOf } from './fieldReaders';
import {
  hasGivenBack,
  heldAfterDelivery,
  isDeliverySettled,
  readHeldStock,
  toStoredStock,
  type Units,
  unitsOfLines,
} from './heldStock';
import { writeAuditEntry } from './orderAudit';
import { costOfPresentGoods } from './orderCost';
import { type MovedOrder, moveStock, type StockCause } from './stockMovements';
import { requireDelivery, requireOrder, requireOrderId, toStoredState } from './storedOrder';

/** Fields that a state change may bring; keys with a dot are paths. */
const EXTRA_FIELDS = [
  'comentarioCambioEstadoManual',
  'novedadObservacion',
  'novedadGestionada',
  'entregaInfo.status',
  'entregaInfo.reprogramado',
];

function requireRight(person: Person, order: Fields, state: string): void {
  const isVoiding = state === 'ANULADO';
  const isIncident = isRecord(order.entregaInfo) || isRecord(order.registroEntrega);
  person.requireAny(
    [
      isVoiding ? 'pedidos:anular' : 'pedidos:cambiar_estado',
      ...(isIncident ? (['entregas:editar'] as const) : []),
    ],
    isVoiding ? 'anular pedidos' : 'cambiar el estado de los pedidos',
  );
}

const collectedFor = (order: Fields) =>
  readCollected(readStoredOrder({ ...order, id: '' }).registroEntrega);

const DELIVERED_OR_SET_ASIDE = new Set(['ENTREGADO', 'ENVIADO', ...NON_STOCK_STATES]);

/**
 * Sent out again, the client would be asked for the whole amount once more, and the books would know only that. One that
 * was voided or put on hold by mistake becomes "ENTREGADO" again.
 */
function requireUnpaid(order: Fields, state: string): void {
  const before = normalizeOrderState(textOf(order.estado));
  if (state !== 'FACTURADO' || !DELIVERED_OR_SET_ASIDE.has(before)) return;
  if (collectedFor(order).all === 0) return;
  throw new CallableError(
    'failed-precondition',
    `El pedido ${textOf(order.facturaNum)} ya se entregó y se cobró: no puede volver a salir. Si falta mercancía, crea otro pedido. Si el entregador lo reportó por error, pásalo a "En Tránsito": él lo reporta de nuevo, o luego lo pasas a "Facturado" y sale en otro manifiesto.`,
  );
}

/**
 * A delivery that was reported by mistake is put back on the road, where the deliverer reports it anew. When the order
 * leaves his run instead, the report goes, and with it the money that it brought into a run that is closed already.
 * That is no work for whoever only invoices.
 */
function withdrawReport(
  tx: Transaction,
  person: Person,
  { id, fields }: MovedOrder,
  state: string,
): Fields | null {
  const manifestId = textOf(fields.manifiestoId);
  const { all, cash, transfer } = collectedFor(fields);
  const isMistaken =
    state === 'FACTURADO' &&
    normalizeOrderState(textOf(fields.estado)) === 'EN TRANSITO' &&
    manifestId !== '' &&
    recordOf(fields.registroEntrega).manifiestoId === manifestId &&
    all > 0;
  if (!isMistaken) return null;
  person.requireAny(
    ['entregas:editar'],
    'retirar el cobro de una entrega: lo hace quien puede editar entregas',
  );
  const reports = tx.find('registros_entregas', {
    where: [
      ['pedidoId', '==', id],
      ['manifiestoId', '==', manifestId],
    ],
  });
  for (const report of reports) {
    if (collectedFor({ registroEntrega: report.fields }).all === 0) continue;
    tx.delete(report.path);
    tx.delete(`registros_rastreo/entrega_${report.id}`);
  }
  const run = tx.get(`manifiestos_entrega/${manifestId}`);
  if (run?.gastosPagados === true) {
    const without = (total: Value | undefined, part: number) =>
      Math.max(0, toFiniteNumber(total) - part);
    tx.update(`manifiestos_entrega/${manifestId}`, {
      recaudoTotal: without(run.recaudoTotal, all),
      recaudoEfectivoTotal: without(run.recaudoEfectivoTotal, cash),
      recaudoTransferenciaTotal: without(run.recaudoTransferenciaTotal, transfer),
      updatedAt: tx.now,
    });
  }
  return { registroEntrega: null, 'entregaInfo.status': null, 'entregaInfo.manifiestoId': null };
}

/** One that was voided after it was paid for belongs to its run again once it is delivered or on the road. */
function relinkingFields(tx: Transaction, order: Fields, state: string): Fields {
  const { manifiestoId, entregadorId } = recordOf(order.registroEntrega);
  const isBack = state === 'ENTREGADO' || state === 'EN TRANSITO';
  if (!isBack || textOf(order.manifiestoId) || collectedFor(order).all === 0) return {};
  const id = textOf(manifiestoId);
  if (!id || id.includes('/') || !tx.get(`manifiestos_entrega/${id}`)) return {};
  return { manifiestoId: id, entregadorAsignadoId: textOf(entregadorId) || null };
}

/**
 * Moves the goods that the change to the normalised `state` moves, and those of a delivery record that is annulled with
 * it.
 */
function moveGoods(
  tx: Transaction,
  person: Person,
  order: MovedOrder,
  state: string,
  recordId: string,
): Fields {
  const { fields } = order;
  const lines = recordsOf(fields.items);
  const { units: before, settledDeliveries } = readHeldStock(fields);
  const transition = getInventoryTransition(textOf(fields.estado) || 'FACTURADO', state);
  // It goes out whole again, also when a part of it came back from a delivery.
  const isWholeAgain = ['FACTURADO', 'EN TRANSITO'].includes(state) && hasGivenBack(fields);
  let after: Units = before;
  if (NON_STOCK_STATES.has(state)) after = new Map();
  if (transition === 'SUBTRACT' || isWholeAgain) after = unitsOfLines(lines);
  // Voided by mistake: the client has what the office had settled.
  if (transition === 'SUBTRACT' && state === 'ENTREGADO' && hasGivenBack(fields)) {
    after = heldAfterDelivery(after, lines, recordOf(fields.registroEntrega));
  }
  const delivery = recordId ? requireDelivery(tx, order, recordId) : null;
  if (delivery && !isDeliverySettled(fields, recordId, delivery)) {
    after = heldAfterDelivery(after, lines, delivery);
  }
  const cause: StockCause = delivery
    ? 'annulledDelivery'
    : transition === 'SUBTRACT'
      ? 'sale'
      : 'voided';
  return toStoredStock({
    units: moveStock(tx, person, order, before, after, cause),
    settledDeliveries: [...new Set([...settledDeliveries, ...(recordId ? [recordId] : [])])],
  });
}

/** An order that doesn't travel any more leaves its manifest, which keeps it in its list. */
function unlinkingFields(order: Fields): Record<string, Value> {
  const manifestId = textOf(order.manifiestoId);
  const isNamed = textOf(recordOf(order.entregaInfo).manifiestoId) !== '';
  return {
    manifiestoId: null,
    entregadorAsignadoId: null,
    ...(manifestId && !isNamed && { novedadManifiestoId: manifestId }),
  };
}

function readChanges(tx: Transaction, sent: Fields): Fields {
  if (!Object.hasOwn(sent, 'novedadGestionadaAt')) return pick(sent, EXTRA_FIELDS);
  const novedadGestionadaAt = sent.novedadGestionadaAt === null ? null : tx.now;
  return { ...pick(sent, EXTRA_FIELDS), novedadGestionadaAt };
}

/** Whether the order says all this already: the answer to an earlier call was lost, or two people did the same. */
function isDone(order: Fields, state: string, changes: Fields): boolean {
  const flat: Fields = { ...order };
  for (const [name, value] of Object.entries(recordOf(order.entregaInfo))) {
    flat[`entregaInfo.${name}`] = value;
  }
  return (
    normalizeOrderState(textOf(order.estado)) === state &&
    Object.entries(changes).every(([name, value]) =>
      value instanceof Moment ? Boolean(flat[name]) : (flat[name] ?? null) === value,
    )
  );
}

export const actualizarEstadoPedidoSeguro: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    const request = readRequest(data);
    const { motivo, reintegroRegistroId, camposAdicionales, auditoria } = recordOf(request.extras);
    const state = toStoredState(request.nuevoEstado);
    const name = normalizeOrderState(state);
    if (!name) throw new CallableError('invalid-argument', 'Falta indicar el nuevo estado.');

    const order = requireOrder(
      tx,
      requireOrderId(request.pedidoId),
      recordOf(request.opciones).expectedUpdatedAtMs,
    );
    const { id, fields } = order;
    requireRight(person, fields, name);
    requireUnpaid(fields, name);

    const sent = recordOf(camposAdicionales);
    const changes = readChanges(tx, sent);
    const leavesManifest =
      sent.manifiestoId === null || name === 'FACTURADO' || NON_STOCK_STATES.has(name);
    const recordId = textOf(reintegroRegistroId).trim();
    const isLinked = textOf(fields.manifiestoId) !== '';
    const isSettled = !recordId || readHeldStock(fields).settledDeliveries.includes(recordId);
    if (isSettled && !(leavesManifest && isLinked) && isDone(fields, name, changes)) {
      const left =
        textOf(fields.novedadManifiestoId) || textOf(recordOf(fields.entregaInfo).manifiestoId);
      return { manifiestoIdDesvinculado: (leavesManifest && left) || null };
    }
    const withdrawn = withdrawReport(tx, person, order, name);
    tx.update(`pedidos/${id}`, {
      ...changes,
      ...(leavesManifest ? unlinkingFields(fields) : relinkingFields(tx, fields, name)),
      ...withdrawn,
      // The office may have changed its lines since it was delivered.
      ...(isOnTheRoad(name) &&
        !isOnTheRoad(textOf(fields.estado)) &&
        costOfPresentGoods(tx, { id, fields: { ...fields, estado: state } })),
      estado: state,
      salidaInventario: moveGoods(tx, person, order, name, recordId),
      updatedAt: tx.now,
    });

    const audit = recordOf(auditoria);
    const origen = textOf(audit.origen) || 'CAMBIO_ESTADO_PEDIDO';
    const detail = textOf(audit.detalleGestion) || textOf(motivo);
    const money = formatAccountingAmount(collectedFor(fields).all);
    writeAuditEntry(tx, person, order, {
      eventoTipo: origen.includes('NOVEDAD') ? 'GESTION_NOVEDAD' : 'CAMBIO_ESTADO',
      origen,
      accion: textOf(audit.accion) || 'CAMBIO_ESTADO_MANUAL',
      detalleGestion: withdrawn ? `${detail} | Recaudo retirado: ${money}` : detail,
      estadoDespues: state,
    });
    return { manifiestoIdDesvinculado: (leavesManifest && textOf(fields.manifiestoId)) || null };
  });
