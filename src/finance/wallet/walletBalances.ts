/*
 * Works out what each wallet holds from the business records and from movements entered by hand.
 * Expenses and supplier payments are first merged into one list of outflows, which
 * computeWalletStats takes as its `salidas` together with manifests, orders, catalogue and
 * scheduled payments. Movements are summed apart, per wallet and direction. walletBalance joins
 * the two results, so neither holds a final balance by itself. Nothing here reads or writes
 * storage.
 */
import { formatDay } from '@/core/formatting/dateFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { GastoGeneral, WalletId } from '@/core/records/expenseRecord';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { PagoProveedor } from '@/core/records/purchaseRecords';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import type { TimestampLike } from '@/core/time/timestamps';
import { SUPPLIER_ACCOUNT } from '@/finance/expenses/list/expenseClassification';
import { isDebt } from '@/finance/planning/instalmentPlan';
import { appliedAmountOf } from '@/finance/planning/scheduledPaymentDue';
import {
  paysSuppliers,
  SUPPLIER_CATEGORY,
  sumCollections,
  sumOperatingExpenses,
} from '@/finance/profitability/profitSums';
import { sumOf } from '@/finance/shared/pesos';
import type {
  TransaccionBilletera,
  WalletManualTotals,
  WalletStats,
} from '@/finance/wallet/walletRecords';

/** A general expense, or a supplier payment in the form of one. */
export type WalletOutflow = Omit<GastoGeneral, 'fecha' | 'wallet'> & {
  /** A date text; a supplier payment may hold a timestamp. */
  fecha: TimestampLike;
  /**
   * Any text may stand here, so readers must check it before they use it as a wallet id.
   */
  wallet?: string;
  origenBilletera: 'GASTO_GENERAL' | 'PAGO_PROVEEDOR';
};

export interface WalletStatsInput {
  catalogo: Producto[];
  pedidos: Pedido[];
  manifiestos: ManifiestoEntrega[];
  pagosProgramados: PagoProgramado[];
  salidas: WalletOutflow[];
}

/**
 * Spread last over a payment, so these values win over fields of the same name. They give the
 * payment the account and category of a supplier expense.
 */
const AS_SUPPLIER_PAYMENT = {
  codigoCuentaContable: SUPPLIER_ACCOUNT,
  cuentaContable: 'Proveedores nacionales',
  nombreCuentaContable: 'Proveedores nacionales',
  categoriaGastoOriginal: SUPPLIER_CATEGORY,
  origenBilletera: 'PAGO_PROVEEDOR',
} as const;

/** A supplier payment takes the place of an expense with its id. */
export function mergeOutflows(
  expenses: readonly GastoGeneral[],
  payments: readonly PagoProveedor[],
): WalletOutflow[] {
  // Keyed by id so that one outlay recorded in both lists is counted once.
  const byId = new Map<string, WalletOutflow>();
  for (const expense of expenses)
    byId.set(expense.id, { ...expense, origenBilletera: 'GASTO_GENERAL' });
  // Must run after the expenses, or the expense would win. A payment that replaces one keeps its
  // place in the result, because a Map does not move a key that is set again.
  for (const payment of payments) byId.set(payment.id, { ...payment, ...AS_SUPPLIER_PAYMENT });
  return [...byId.values()];
}

/** What a payment into the savings has put aside so far. A debt that is paid from them puts nothing aside. */
function savedWith(payment: PagoProgramado): number {
  // The debt test matters because savings spent on a debt carry the same 'Ahorro' origin as money
  // paid in.
  if (payment.origenGasto !== 'Ahorro' || isDebt(payment)) return 0;
  // A settled payment counts at its full amount, whatever part payments it lists; one in any other
  // state counts only what has been applied, as 20 of 50.
  return payment.estado === 'PAGADO' ? toFiniteNumber(payment.monto) : appliedAmountOf(payment);
}

/** Over the company's whole history. */
export function computeWalletStats(input: WalletStatsInput, today: string): WalletStats {
  // Collected money is split in two: the cost of the goods goes to the costs wallet, the rest is
  // gross profit. With 1000 collected at a cost of 700, that is 700 and 300.
  const { collected, cost } = sumCollections(input.manifiestos, input.pedidos, input.catalogo);
  // Money put aside leaves the profit wallet below and is the opening figure of the savings
  // wallet, so the sum over both stays the same.
  const totalAhorrado = sumOf(input.pagosProgramados, savedWith);
  const totalPagadoProveedores = sumOf(input.salidas.filter(paysSuppliers), ({ monto }) => monto);
  const totalPagadoGastos = sumOperatingExpenses(input.salidas);
  // `today` serves only to name the month; no total here is limited to it.
  const month = formatDay(today, { month: 'long' });
  return {
    totalCostoRecaudo: cost,
    totalPagadoProveedores,
    utilidadBrutaRecaudo: collected - cost,
    totalPagadoGastos,
    totalAhorrado,
    totalPendienteGastos: 0,
    totalPagadosProgramados: 0,
    totalPagadosCostoProgramados: 0,
    balanceWalletCostos: cost - totalPagadoProveedores,
    balanceWalletUtilidad: collected - cost - totalPagadoGastos - totalAhorrado,
    currentMonthName: month.charAt(0).toUpperCase() + month.slice(1),
  };
}

/** A movement in an unknown wallet counts nowhere. */
export function sumMovements(movements: readonly TransaccionBilletera[]): WalletManualTotals {
  // All three wallets start at zero, so a wallet without movements still has both sums.
  const totals = {
    COSTOS: { in: 0, out: 0 },
    UTILIDAD: { in: 0, out: 0 },
    AHORROS: { in: 0, out: 0 },
  };
  // Amounts are added unsigned and the type gives the direction: whatever is not 'INGRESO' counts
  // as money out.
  for (const { wallet, tipo, monto } of movements) {
    // Looks at own keys only, so a stored text such as "toString" is not taken for a wallet
    // through the prototype.
    if (Object.hasOwn(totals, wallet))
      totals[wallet][tipo === 'INGRESO' ? 'in' : 'out'] += toFiniteNumber(monto);
  }
  return totals;
}

/**
 * With 230 from the records, 100 moved in and 30 out by hand, the profit wallet holds 300.
 */
export function walletBalance(
  wallet: WalletId,
  stats: WalletStats,
  manual: WalletManualTotals,
): number {
  // What the records alone give, before any movement by hand.
  const before = {
    COSTOS: stats.balanceWalletCostos,
    UTILIDAD: stats.balanceWalletUtilidad,
    AHORROS: stats.totalAhorrado,
  };
  return before[wallet] + manual[wallet].in - manual[wallet].out;
}
