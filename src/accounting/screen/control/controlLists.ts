/*
 * Turns orders, purchases and expenses into rows of one shape, so that the same search, date range
 * and table serve them all. Each builder works out a row's day and search text once, and the
 * filters then look only at those two. The rest settles what a row says: whether a delivery still
 * waits for approval, which voucher stands for a purchase and which account an expense is debited
 * to.
 */
import type { ControlExpense } from '@/accounting/screen/control/controlState';
import {
  humanizeCode,
  isWithinDateRange,
  matchesSearch,
} from '@/accounting/screen/shell/accountingTexts';
import {
  deliveryDate,
  deliveryOutcome,
  isDelivered,
  isReceivedPurchase,
  purchaseDate,
} from '@/accounting/screen/shell/operationLists';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Pedido } from '@/core/records/orderRecord';
import type { FacturaCompra } from '@/core/records/purchaseRecords';

/** A record of a control list, with what its filters look at. */
export interface ControlRow<T> {
  /**
   * "" if the record has none.
   */
  id: string;
  /** "" without one. */
  day: string;
  /**
   * The searchable fields and the id, joined by spaces.
   */
  searchText: string;
  record: T;
}

const rowOf = <T extends { id?: string }>(
  record: T,
  day: string,
  searched: (string | undefined)[],
): ControlRow<T> => {
  const { id = '' } = record;
  // `join` writes an undefined field as empty text, so missing names need no check by the callers.
  return { id, day, searchText: [...searched, id].join(' '), record };
};

/** The latest first; the App hands purchases over by their last change. */
export const purchaseRows = rememberForList((purchases: readonly FacturaCompra[]) =>
  purchases
    .filter(isReceivedPurchase)
    .map((one) => rowOf(one, purchaseDate(one), [one.numeroFactura, one.proveedor]))
    .sort((one, other) => other.day.localeCompare(one.day)),
);

/**
 * Keeps the order it is given, unlike the purchases. The day is cut to its first ten characters,
 * so "2026-07-01T08:00" becomes "2026-07-01".
 */
export const expenseRows = rememberForList((expenses: readonly ControlExpense[]) =>
  expenses.map((one) =>
    rowOf(one, (one.fecha ?? '').slice(0, 10), [
      one.cuentaContable,
      one.beneficiario,
      one.codigoCuentaContable,
      one.codigoContableAsociado,
    ]),
  ),
);

/** The list of orders is replaced with every change of one; the others keep their rows. */
const rowsOfOrders = new WeakMap<Pedido, ControlRow<Pedido>>();

/**
 * The row is kept under the order object itself, so an order must be replaced and not altered in
 * place, or its old day and search text would stay. The weak map lets the rows of dropped orders
 * be freed.
 */
function deliveryRow(order: Pedido): ControlRow<Pedido> {
  const row =
    rowsOfOrders.get(order) ??
    rowOf(order, deliveryDate(order), [order.facturaNum, order.clienteNombre]);
  rowsOfOrders.set(order, row);
  return row;
}

export const deliveryRows = rememberForList((orders: readonly Pedido[]) =>
  orders.filter(isDelivered).map(deliveryRow),
);

export const rowsInRange = <T>(rows: readonly ControlRow<T>[], start: string, end: string) =>
  rows.filter(({ day }) => isWithinDateRange(day, start, end));

/**
 * A blank search returns the very same array, without a pass over it.
 */
export const rowsFound = <T>(rows: readonly ControlRow<T>[], search: string) =>
  search.trim() ? rows.filter(({ searchText }) => matchesSearch(searchText, search)) : rows;

export const isPartialDelivery = (order: Pedido): boolean =>
  deliveryOutcome(order) === 'ENTREGADO_PARCIAL';

/**
 * Anything but `true`, a missing value included, counts as still waiting.
 */
export const waitsForApproval = (order: Pedido): boolean =>
  isPartialDelivery(order) && order.novedadGestionada !== true;

export const sourceKey = (sourceType: string, sourceId: string | undefined): string =>
  `${sourceType}/${sourceId}`;

/** The voucher that stands for each source, by `sourceKey`: the newest that isn't reversed, else the newest. */
export const vouchersBySource = rememberForList((vouchers: readonly ComprobanteContable[]) => {
  const bySource = new Map<string, ComprobanteContable>();
  // Relies on the vouchers coming newest first. The first of a source is taken and gives way only
  // if it is reversed and an older one isn't; once an unreversed voucher is held, nothing older
  // replaces it.
  for (const voucher of vouchers) {
    const key = sourceKey(voucher.sourceType, voucher.sourceId);
    const newer = bySource.get(key);
    if (!newer || (newer.status === 'REVERSADO' && voucher.status !== 'REVERSADO')) {
      bySource.set(key, voucher);
    }
  }
  return bySource;
});

/** `look` is a class of the sheet's pills; `action` the text of the button that opens the voucher. */
export function purchaseVoucherState(voucher: ComprobanteContable | undefined) {
  if (!voucher) return { label: 'Sin borrador', look: 'waiting', action: '' };
  // Comes before the status, so a blocked voucher asks for attention even if it is already posted.
  if (voucher.bloqueado) return { label: 'Requiere revisión', look: 'urgent', action: 'Revisar' };
  if (voucher.status === 'CONTABILIZADO') {
    return { label: 'Contabilizada', look: 'scheduled', action: 'Ver asiento' };
  }
  const action = 'Ver borrador';
  return voucher.status === 'BORRADOR'
    ? { label: 'Borrador listo', look: 'ok', action }
    : { label: humanizeCode(voucher.status), look: '', action };
}

export function expenseDebitText(expense: ControlExpense): string {
  // The original category goes before the current account name when both are there.
  const category = expense.categoriaGastoOriginal || expense.cuentaContable;
  const paysSupplier =
    expense.codigoCuentaContable === '2205' || category?.toUpperCase() === 'PAGO PROVEEDORES';
  // Paying a supplier for merchandise settles a debt that the purchase already recorded, so this
  // text comes before the associated account. Both conditions are needed: a supplier payment of
  // another origin goes on to its own code.
  if (paysSupplier && expense.origenGasto?.toUpperCase() === 'COSTO MERCANCIA') {
    return 'Débito 2205, sin repetir compra';
  }
  // "" means that neither the expense nor its category gave an account.
  const code = expense.codigoContableAsociado;
  return code ? `Débito ${code}` : 'Cuenta contable pendiente de asociación';
}
