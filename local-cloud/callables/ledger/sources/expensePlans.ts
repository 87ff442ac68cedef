import { normalizeAccountKey } from '@/accounting/services/accountKey';
import { expenseAccountCodeForConcept } from '@/accounting/services/expenseConceptLadder';
import { takesExpenses, takesLines } from '@/accounting/services/postingAccounts';
import { normalizeDateText } from '@/core/calendar/bogotaDate';
import { applyCategoryAccount } from '@/core/rules/expenseCategoryAccounts';
import type { Fields } from '../../../contract';
import { recordsOf } from '../../orders/fieldReaders';
import { type Books, oncePerBooks } from '../books';
import { trimmedOf } from '../requestChecks';
import {
  amountOf,
  describe,
  describePayment,
  type Planner,
  partyOf,
  payment,
} from './operationPlan';

/** The codes that the company gave its older categories, by name. */
const codesOfCategories = oncePerBooks((books) => {
  const { items, archivadas } = books.tx.get('configuracion/cuentas_gastos') ?? {};
  const codes = new Map<string, string>();
  for (const { nombre, codigoContable } of [...recordsOf(items), ...recordsOf(archivadas)]) {
    const account = books.account(trimmedOf(codigoContable));
    if (account && takesExpenses(account)) codes.set(normalizeAccountKey(nombre), account.code);
  }
  return codes;
});

function postingCode(books: Books, code: string | undefined): string {
  const account = books.account(code ?? '');
  return account && takesLines(account) ? account.code : '';
}

export const categoryOf = (expense: Fields): string =>
  trimmedOf(expense.categoriaGastoOriginal) ||
  trimmedOf(expense.cuentaContable) ||
  trimmedOf(expense.nombreCuentaContable);

/** The posting account of an expense: its own, else the one that its names lead to; "" without one. */
export function accountOfExpense(books: Books, expense: Fields): string {
  const own = trimmedOf(expense.codigoCuentaContable);
  if (own) return postingCode(books, own);
  const category = categoryOf(expense);
  const candidates = [
    codesOfCategories(books).get(normalizeAccountKey(expense.cuentaContable)),
    applyCategoryAccount({ cuentaContable: category, codigoCuentaContable: '' })
      .codigoCuentaContable,
    ...[category, expense.nombreCuentaContable, expense.cuentaContable].map(
      expenseAccountCodeForConcept,
    ),
  ];
  return candidates.find((code) => postingCode(books, code)) ?? '';
}

function paymentOn(books: Books, account: string, name: string, amount: number) {
  if (account) return payment(account, amount, books.paymentAccount);
  return {
    code: 'CUENTA_SIN_ASOCIAR',
    message: `«${name || 'Sin cuenta'}» no está asociada a una cuenta de movimiento del catálogo.`,
  } as const;
}

export const planExpense: Planner = (books, _, expense) => {
  const amount = amountOf(expense.monto);
  const account = accountOfExpense(books, expense);
  const name = books.account(account)?.name ?? categoryOf(expense);
  return {
    date: normalizeDateText(expense.fecha),
    party: partyOf(expense.beneficiarioContactoId, expense.beneficiario),
    vouchers: [
      {
        sourceType: 'GASTO',
        description: describe(`Gasto: ${name}`, expense.beneficiario),
        amounts: [amount],
        account,
        entries: () => paymentOn(books, account, name, amount),
      },
    ],
  };
};

/** Only a debt's capital: its interest, and the payment of a bill, are expenses with vouchers of their own. */
export const planObligationPayment: Planner = (books, _, paid) => {
  if (paid.tipoObligacion === 'GASTO_OPERATIVO') return null;
  const capital = amountOf(paid.capitalPagado ?? 0);
  const code = trimmedOf(paid.codigoCuentaContable);
  const date = normalizeDateText(paid.fechaPago);
  return {
    date,
    party: partyOf(paid.beneficiarioContactoId, paid.beneficiario),
    named: describePayment('Abono a capital', capital, date, paid.beneficiario),
    vouchers: [
      {
        sourceType: 'PAGO_OBLIGACION',
        description: describe('Abono a capital', paid.beneficiario),
        amounts: [capital],
        account: code,
        entries: () => paymentOn(books, postingCode(books, code), code, capital),
      },
    ],
  };
};
