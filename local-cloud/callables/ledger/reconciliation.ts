import { deliveryDate, deliveryOutcome } from '@/accounting/screen/shell/operationLists';
import type {
  ReconciliationPreview,
  ReconciliationTotals,
} from '@/accounting/services/accountingRecords';
import { normalizeAccountKey } from '@/accounting/services/accountKey';
import { normalizeOrderState } from '@/core/records/orderStates';
import { readStoredOrder } from '@/core/records/storedOrder';
import { getPendingIncidents } from '@/dispatch/delivery-rules/incidentType';
import { readCollected } from '@/dispatch/manifests/manifestOutcome';
import { type Fields, Moment, type StoredDocument } from '../../contract';
import { recordOf } from '../orders/fieldReaders';
import { accountOperation, findPlace } from './accountOperation';
import type { Books } from './books';
import { isOperationKind, OPERATIONS, type OperationKind, planOperation } from './operationKinds';
import { invalid, refused, requireId, trimmedOf } from './requestChecks';
import { accountOfExpense, categoryOf } from './sources/expensePlans';

const LARGEST_BATCH = 80;

const BATCH_KINDS = new Map<string, OperationKind>([
  ['PEDIDOS', 'PEDIDO'],
  ['COMPRAS', 'COMPRA'],
  ['PAGOS', 'PAGO_PROVEEDOR'],
  ['GASTOS', 'GASTO'],
]);

const COUNTED_AS = {
  PROCESADO: 'actualizados',
  SIN_CAMBIOS: 'sinCambios',
  CON_INCIDENCIA: 'incidencias',
} as const;

/**
 * All orders that can have been delivered since the start of the books, without reading the years before. The day is
 * that of the delivery, else the order's own; a range finds either moments or texts.
 */
function findRecentOrders({ tx, startDate }: Books): StoredDocument[] {
  const since = [Moment.fromMillis(Date.parse(startDate)), startDate];
  const found = ['entregaInfo.fechaEntrega', 'fecha'].flatMap((field) =>
    since.flatMap((start) => tx.find('pedidos', { where: [[field, '>=', start]] })),
  );
  return [...new Map(found.map((order) => [order.id, order])).values()].sort((one, other) =>
    one.id < other.id ? -1 : 1,
  );
}

/** The operations of one kind from the start of the books until today, the oldest first. */
export function listOperations(books: Books, kind: OperationKind) {
  const sources =
    kind === 'PEDIDO' ? findRecentOrders(books) : books.tx.find(OPERATIONS[kind].collection);
  return sources
    .flatMap(({ id, fields }) => {
      const plan = planOperation(books, kind, id, fields);
      return plan?.date && plan.date <= books.today ? [{ kind, id, fields, plan }] : [];
    })
    .sort((one, other) => one.plan.date.localeCompare(other.plan.date));
}

export function previewReconciliation(books: Books): ReconciliationPreview {
  const orders = listOperations(books, 'PEDIDO');
  const purchases = listOperations(books, 'COMPRA');
  const payments = listOperations(books, 'PAGO_PROVEEDOR');
  const expenses = listOperations(books, 'GASTO');
  // An expense without an account waits among the incidents, and gets no draft.
  const bookable = expenses.filter(({ plan }) => plan.vouchers.every(({ account }) => account));
  const expected = [...orders, ...purchases, ...payments, ...bookable].flatMap(({ id, plan }) =>
    plan.vouchers.map(({ sourceType }) => findPlace(books, sourceType, id).standing !== null),
  );
  const existing = expected.filter(Boolean).length;
  const collected = { cash: 0, transfer: 0, unknown: 0 };
  for (const { fields } of orders) {
    const { all, cash, transfer } = readCollected(readStoredOrder(fields).registroEntrega);
    collected.cash += cash;
    collected.transfer += transfer;
    collected.unknown += Math.max(0, all - cash - transfer);
  }
  const differing = payments.filter(({ plan }) => plan.problem).length;
  return {
    fechaInicio: books.startDate,
    fechaHasta: books.today,
    pedidosContabilizables: orders.length,
    entregasRecuperadas: 0,
    facturasCompra: purchases.length,
    pagosProveedores: payments.length,
    pagosConciliados: payments.length - differing,
    pagosConDiferencias: differing,
    costosHistoricosPendientes: orders.filter(
      ({ plan }) => plan.problem?.code === 'COSTO_HISTORICO_FALTANTE',
    ).length,
    comprobantesEsperados: expected.length,
    comprobantesExistentes: existing,
    comprobantesFaltantes: expected.length - existing,
    recaudoEfectivo: collected.cash,
    recaudoTransferencia: collected.transfer,
    recaudoSinClasificar: collected.unknown,
    pedidoIds: orders.map(({ id }) => id),
    compraIds: purchases.map(({ id }) => id),
    pagoIds: payments.map(({ id }) => id),
    gastoIds: expenses.map(({ id }) => id),
  };
}

export function reconcileBatch(
  books: Books,
  { tipoLote, sourceIds }: Fields,
): ReconciliationTotals {
  const kind = BATCH_KINDS.get(trimmedOf(tipoLote));
  if (!kind || !Array.isArray(sourceIds)) throw invalid('El lote no es válido.');
  if (sourceIds.length > LARGEST_BATCH) {
    throw invalid(`Un lote admite máximo ${LARGEST_BATCH} operaciones.`);
  }
  const ids = new Set(sourceIds.map((id) => requireId(id, 'Identificador de operación')));
  const totals = { procesados: ids.size, actualizados: 0, sinCambios: 0, incidencias: 0 };
  for (const id of ids) totals[COUNTED_AS[accountOperation(books, kind, id).estado]] += 1;
  return totals;
}

const MOST_NAMED = 10;

/** "FV-7 (Tienda Ana), …" of the month's partial deliveries that wait for the office: until then no book holds their sale. */
function nameUnapproved(books: Books, periodId: string): string {
  const delivered = findRecentOrders(books)
    // Nearly all orders end here, so that few are read.
    .filter(({ fields }) => recordOf(fields.entregaInfo).status !== 'ENTREGADO_TOTAL')
    .map(({ id, fields }) => readStoredOrder({ ...fields, id }))
    .filter(
      (order) =>
        normalizeOrderState(order.estado) === 'ENTREGADO' &&
        deliveryOutcome(order) === 'ENTREGADO_PARCIAL' &&
        deliveryDate(order).startsWith(periodId),
    );
  const unapproved = getPendingIncidents(delivered, '');
  const others = unapproved.length - MOST_NAMED;
  const named = unapproved
    .slice(0, MOST_NAMED)
    .map(({ id, facturaNum, clienteNombre }) => `${facturaNum || id} (${clienteNombre})`);
  return named.join(', ') + (others > 0 ? ` y ${others} más` : '');
}

/**
 * An operation that reached no voucher stands among the open incidents. Once its month is closed it could only be booked in
 * a later one.
 */
export function requireNothingUnbooked(books: Books, periodId: string): void {
  const { tx, paths } = books;
  const incidents = tx.find(paths.incidencias, { where: [['status', '==', 'ABIERTA']] });
  const isUnbooked = ({ fields }: StoredDocument) => {
    const kind = trimmedOf(fields.sourceType);
    const id = trimmedOf(fields.sourceId);
    if (!isOperationKind(kind)) return false;
    const source = tx.get(`${OPERATIONS[kind].collection}/${id}`);
    const plan = planOperation(books, kind, id, source);
    return (
      plan?.date.slice(0, 7) === periodId &&
      plan.vouchers.some(({ sourceType }) => !findPlace(books, sourceType, id).standing)
    );
  };
  if (incidents.some(isUnbooked)) {
    throw refused(
      `El período ${periodId} tiene operaciones sin comprobante. Ábrelo de nuevo y resuelve sus incidencias antes de cerrarlo.`,
    );
  }
  const unapproved = nameUnapproved(books, periodId);
  if (unapproved) {
    throw refused(
      `El período ${periodId} tiene entregas parciales sin aprobar: ${unapproved}. Ábrelo de nuevo y apruébalas en Novedades antes de cerrarlo.`,
    );
  }
}

/** Gives expenses without a code the account that their names lead to. `pendientes` counts names, not expenses. */
export function linkExpenses(books: Books): { actualizados: number; pendientes: number } {
  const { tx } = books;
  const unknownNames = new Set<string>();
  let actualizados = 0;
  for (const { path, fields } of tx.find(OPERATIONS.GASTO.collection)) {
    if (trimmedOf(fields.codigoCuentaContable)) continue;
    const account = books.account(accountOfExpense(books, fields));
    if (!account) {
      unknownNames.add(normalizeAccountKey(categoryOf(fields)));
      continue;
    }
    tx.update(path, {
      codigoCuentaContable: account.code,
      nombreCuentaContable: account.name,
      updatedAt: tx.now,
    });
    actualizados += 1;
  }
  return { actualizados, pendientes: unknownNames.size };
}
