/*
 * Works out what a period has to pay for and how much must be sold to pay for it. Sales come from
 * the orders of the period, collections from its manifests, and both are set against the cost of
 * the merchandise. Real expenses, scheduled payments and the unspent budget add up to the amount
 * to cover, which is divided by the margin to give the sales needed. The caller supplies the
 * records, with manifests, expenses and payments already narrowed; orders are narrowed here.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { toTrimmedText } from '@/core/text/trimmedText';
import { isSupplierPaymentExpense } from '@/finance/expenses/list/expenseClassification';
import { isAccountCode } from '@/finance/planning/monthlyBudget';
import { computeScheduledPaymentDue } from '@/finance/planning/scheduledPaymentDue';
import { DELIVERED_STATES } from '@/finance/profitability/cashFlow';
import {
  ordersOfPeriod,
  sumCollections,
  sumLineCosts,
  sumOperatingExpenses,
} from '@/finance/profitability/profitSums';
import type { SummaryPeriodPreset } from '@/finance/profitability/summaryPeriod';
import { percentOf, sumOf } from '@/finance/shared/pesos';
import { buildSkuCostMap } from '@/purchasing/services/merchandiseCosts';

/** Pesos where nothing else is said. */
export interface BreakEvenFigures {
  ingresos: number;
  totalCostos: number;
  utilidadBruta: number;
  totalGastosOperacionales: number;
  totalRecaudo: number;
  totalCostoRecaudo: number;
  utilidadBrutaRecaudo: number;
  /**
   * Decides whether the budget counts at all; see `budgetToSpend`.
   */
  periodHoldsToday: boolean;
  realExpenses: number;
  scheduledPayments: number;
  budgetToSpend: number;
  totalToCover: number;
  /** 0 to 1. */
  margin: number;
  /**
   * 0 when the margin is zero or negative, so it can't be read as "nothing to cover"; `covered`
   * answers that.
   */
  salesNeeded: number;
  cashSurplus: number;
  covered: boolean;
  /** Percent of `totalToCover`. */
  shares: { realExpenses: number; scheduledPayments: number; budgetToSpend: number };
}

export interface BreakEvenInput {
  start: string;
  end: string;
  preset: SummaryPeriodPreset;
  /** YYYY-MM-DD. */
  today: string;
  /**
   * Not cut to the period: `ordersOfPeriod` does that for the sales, while `sumCollections` gets
   * the whole list.
   */
  pedidos: Pedido[];
  catalogo: Producto[];
  /** Of the period. */
  manifiestos: ManifiestoEntrega[];
  /** Of the period. */
  gastos: GastoGeneral[];
  /** Due by the end of the period. */
  pagosProgramados: PagoProgramado[];
  /** The month's budget, pesos by account code. */
  presupuestoMes: Record<string, unknown>;
}

/**
 * An invoiced order counts as sold before it is delivered.
 */
const SOLD_STATES = new Set(['FACTURADO', ...DELIVERED_STATES]);

/**
 * The amount is worked out for the range, not read off the record, because the list may hold
 * payments from a series that began before it.
 */
const sumDue = (payments: readonly PagoProgramado[], { start, end }: BreakEvenInput) =>
  sumOf(payments, (payment) => computeScheduledPaymentDue(payment, start, end).currentAmount);

/** The month's budget, less what is spent or scheduled on its accounts. */
function budgetLeft(input: BreakEvenInput): number {
  // Keys and amounts are untyped stored data, so keys are trimmed, amounts made numeric, and
  // entries whose key is no account code dropped.
  const budget = Object.entries(input.presupuestoMes)
    .map(([key, amount]) => ({ code: key.trim(), amount: toFiniteNumber(amount) }))
    .filter(({ code }) => isAccountCode(code));
  // Accounts budgeted at zero are left out; otherwise their spending would eat into the budget of
  // the others.
  const codes = new Set(budget.filter(({ amount }) => amount > 0).map(({ code }) => code));
  const isBudgeted = (code: unknown) => codes.has(toTrimmedText(code));
  // `codigoCuentaContable` wins over `cuentaContable` when both are filled. Supplier payments
  // don't use up the budget, even on a budgeted account.
  const spent = input.gastos.filter(
    (expense) =>
      isBudgeted(expense.codigoCuentaContable || expense.cuentaContable) &&
      !isSupplierPaymentExpense(expense),
  );
  const scheduled = input.pagosProgramados.filter((payment) =>
    isBudgeted(payment.codigoCuentaContable),
  );
  // The accounts are pooled, so overspending on one uses up what another has left. With budgets of
  // 100 and 50, 120 spent on the first leaves 30, not 50; a further 40 scheduled would give -10,
  // which is raised to 0.
  return Math.max(
    0,
    sumOf(budget, ({ amount }) => amount) -
      sumOf(spent, ({ monto }) => monto) -
      sumDue(scheduled, input),
  );
}

export function computeBreakEvenFigures(input: BreakEvenInput): BreakEvenFigures {
  const { start, end, preset, pedidos, catalogo } = input;
  const costs = buildSkuCostMap(catalogo);
  // An order without a numeric total is dropped whole, so its cost isn't charged against a sale
  // that adds nothing.
  const sales = ordersOfPeriod(pedidos, input).filter(
    ({ total, estado }) =>
      typeof total === 'number' && SOLD_STATES.has(toTrimmedText(estado).toUpperCase()),
  );
  const ingresos = sumOf(sales, ({ total }) => total);
  // A SKU without a known cost is priced at 0, which raises the gross profit.
  const totalCostos = sumLineCosts(sales, (sku) => costs.get(normalizeSkuKey(sku)) ?? 0);
  const utilidadBruta = ingresos - totalCostos;
  const { collected, cost } = sumCollections(input.manifiestos, pedidos, catalogo);

  // Days are YYYY-MM-DD texts, so comparing them as text follows the calendar. A custom range
  // includes both its ends.
  const periodHoldsToday =
    preset === 'THIS_MONTH' || (preset === 'CUSTOM' && start <= input.today && input.today <= end);
  const realExpenses = sumOperatingExpenses(input.gastos);
  // A custom range may have its start after its end; nothing falls due in it, so the sum is
  // skipped.
  const scheduledPayments = start <= end ? sumDue(input.pagosProgramados, input) : 0;
  const budgetToSpend = periodHoldsToday ? budgetLeft(input) : 0;
  const totalToCover = realExpenses + scheduledPayments + budgetToSpend;
  // Based on the money collected, or on sales when nothing was collected. `percentOf` gives a
  // percentage, hence the division: 1,000,000 collected at a cost of 700,000 is 30 percent, a
  // margin of 0.3.
  const margin =
    (collected > 0 ? percentOf(collected - cost, collected) : percentOf(utilidadBruta, ingresos)) /
    100;
  const cashSurplus = collected - cost - totalToCover;

  // With a margin of 0.3 and 450,000 to cover, `salesNeeded` is 1,500,000. If 300,000 is left
  // after merchandise costs, the surplus is -150,000 and the period isn't covered; a surplus of
  // exactly 0 is. Real expenses are returned under two names with the same value.
  return {
    ingresos,
    totalCostos,
    utilidadBruta,
    totalGastosOperacionales: realExpenses,
    totalRecaudo: collected,
    totalCostoRecaudo: cost,
    utilidadBrutaRecaudo: collected - cost,
    periodHoldsToday,
    realExpenses,
    scheduledPayments,
    budgetToSpend,
    totalToCover,
    margin,
    salesNeeded: margin > 0 ? totalToCover / margin : 0,
    cashSurplus,
    covered: cashSurplus >= 0,
    shares: {
      realExpenses: percentOf(realExpenses, totalToCover),
      scheduledPayments: percentOf(scheduledPayments, totalToCover),
      budgetToSpend: percentOf(budgetToSpend, totalToCover),
    },
  };
}
