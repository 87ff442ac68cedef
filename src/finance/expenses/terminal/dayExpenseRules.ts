import type { GastoGeneral } from '@/core/records/expenseRecord';
import { EXPENSE_CATEGORY_ACCOUNTS } from '@/core/rules/expenseCategoryAccounts';
import { toTrimmedText } from '@/core/text/trimmedText';
import { type ExpenseAccess, mayUseAccount } from '@/finance/expenses/list/expenseAccess';
import { SUPPLIER_ACCOUNT } from '@/finance/expenses/list/expenseClassification';

const codeOf = (expense: GastoGeneral) => toTrimmedText(expense.codigoCuentaContable);

const categoryOf = ({ categoriaGastoOriginal, cuentaContable }: GastoGeneral) =>
  toTrimmedText(categoriaGastoOriginal || cuentaContable).toUpperCase();

/** Who has neither full access nor accounts of his own sees what he recorded himself. */
export function isShownAtTerminal(
  expense: GastoGeneral,
  access: ExpenseAccess,
  userId: string,
): boolean {
  if (codeOf(expense) === SUPPLIER_ACCOUNT || categoryOf(expense) === 'PAGO PROVEEDORES') {
    return false;
  }
  if (access.fullAccess) return true;
  if (!access.restricted) return expense.creadoPorId === userId;
  return mayUseAccount(access, expense.codigoCuentaContable, expense.cuentaContable);
}

const ROUTE_NAMES = { VIAJERO: 'Ruta Viajera', URBANO: 'Ruta Urbana' };

function routeOf({ tipoEntrega, concepto, observacion }: GastoGeneral): string | undefined {
  if (tipoEntrega) return ROUTE_NAMES[tipoEntrega];
  const text = `${concepto} ${observacion}`.toUpperCase();
  if (text.includes('VIAJER')) return ROUTE_NAMES.VIAJERO;
  return text.includes('URBAN') ? ROUTE_NAMES.URBANO : undefined;
}

/** Manifest and kind of route of a deliverer's pay or fuel; "" for other expenses. */
export function deliveryNoteOf(
  expense: GastoGeneral,
  numbers: ReadonlyMap<string, string>,
): string {
  const isOfDelivery = (['PAGO ENTREGADOR', 'COMBUSTIBLE'] as const).some(
    (category) =>
      categoryOf(expense) === category ||
      codeOf(expense) === EXPENSE_CATEGORY_ACCOUNTS[category].codigo,
  );
  if (!isOfDelivery) return '';
  const manifestId = toTrimmedText(expense.manifiestoId);
  const manifest = manifestId && `Manifiesto ${numbers.get(manifestId) || manifestId.slice(-6)}`;
  return [manifest, routeOf(expense)].filter(Boolean).join(' · ');
}
