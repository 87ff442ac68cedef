import { toFiniteNumber } from '@/core/formatting/numbers';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { CostosDeViaje, ManifiestoEntrega } from '@/core/records/manifestRecords';
import { stripAccents } from '@/core/text/foldText';

const upper = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toUpperCase();

/** Id under which the close books an expense, such as "manifiesto_{id}_PAGO_ENTREGADOR": booked once, found again. */
export function buildManifestExpenseId(manifestId: string, account: string): string {
  const key = stripAccents(account)
    .toUpperCase()
    .replace(/[^A-Z0-9]+/g, '_')
    .replace(/^_|_$/g, '');
  return `manifiesto_${manifestId}_${key || 'GASTO'}`;
}

export function isDelivererPayExpense({
  cuentaContable,
  concepto,
}: Partial<GastoGeneral>): boolean {
  return upper(cuentaContable) === 'PAGO ENTREGADOR' || upper(concepto).includes('PAGO ENTREGA');
}

/** Whether the booked expense becomes the pay: what the accountant has corrected stays until the pay itself changes. */
export const followsPay = (expense: GastoGeneral, isSamePay: boolean): boolean =>
  isDelivererPayExpense(expense) && !(isSamePay && expense.updatedById);

type TravelExpense = keyof CostosDeViaje;

const KIND_BY_CODE: ReadonlyMap<string, TravelExpense> = new Map([
  ['519535', 'gasolina'],
  ['519585', 'peajes'],
  ['51959502', 'peajes'],
]);

const KIND_BY_NAME: ReadonlyMap<string, TravelExpense> = new Map([
  ['COMBUSTIBLE', 'gasolina'],
  ['PEAJES', 'peajes'],
]);

/** Null for an expense that is neither fuel nor a toll. */
export function classifyTravelExpense(expense: Partial<GastoGeneral>): TravelExpense | null {
  const { codigoCuentaContable, categoriaGastoOriginal, cuentaContable } = expense;
  const known =
    KIND_BY_CODE.get(upper(codigoCuentaContable)) ??
    KIND_BY_NAME.get(upper(categoriaGastoOriginal) || upper(cuentaContable));
  // The words of a booked cost are the close's own: moved to another account, it is no travel cost any more.
  if (known || expense.origenAutomatico) return known ?? null;
  const text = `${upper(expense.concepto)} ${upper(expense.observacion)}`;
  if (text.includes('COMBUSTIBLE RUTA') || text.includes('GASOLINA')) return 'gasolina';
  return text.includes('PEAJES') ? 'peajes' : null;
}

/**
 * What the road of a run costs: the expenses registered for it, and the estimate for what nobody has registered. Null
 * once the close has booked the estimate.
 */
export function computeTravelCosts(
  expenses: readonly GastoGeneral[],
  estimated: CostosDeViaje | null,
): Pick<ManifiestoEntrega, 'gastoGasolina' | 'costoPeajes' | 'costoRuta'> {
  const registered: CostosDeViaje = { gasolina: 0, peajes: 0 };
  for (const expense of expenses) {
    const amount = toFiniteNumber(expense.monto);
    const kind = classifyTravelExpense(expense);
    if (kind && amount > 0) registered[kind] += amount;
  }
  const costOf = (kind: TravelExpense) => Math.round(registered[kind] || (estimated?.[kind] ?? 0));
  const [gastoGasolina, costoPeajes] = [costOf('gasolina'), costOf('peajes')];
  return { gastoGasolina, costoPeajes, costoRuta: gastoGasolina + costoPeajes };
}
