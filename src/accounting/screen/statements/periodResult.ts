import {
  type AccountBalance,
  daysOf,
  movedBalances,
  sumAmounts,
  sumClassBalance,
} from '@/accounting/screen/statements/accountBalances';
import type {
  ComprobanteContable,
  CuentaContable,
  PeriodoContable,
} from '@/accounting/services/accountingRecords';

const resultOf = (rows: AccountBalance[]) =>
  sumAmounts([
    sumClassBalance(rows, 'INGRESO'),
    -sumClassBalance(rows, 'COSTO'),
    -sumClassBalance(rows, 'GASTO'),
  ]);

/** What moved in the period, and its income less costs and expenses. Without a period everything counts. */
export function computeResult(
  vouchers: ComprobanteContable[],
  accounts: CuentaContable[],
  period: PeriodoContable | undefined,
) {
  const rows = movedBalances(vouchers, accounts, daysOf(period));
  return { rows, result: resultOf(rows) };
}

/** The balances at the period's end. */
export function computePosition(
  vouchers: ComprobanteContable[],
  accounts: CuentaContable[],
  period: PeriodoContable | undefined,
) {
  const rows = movedBalances(vouchers, accounts, { hasta: period?.endDate });
  const { result } = computeResult(vouchers, accounts, period);
  // The ledger makes no closing entries, so what earlier periods earned is still on the result accounts.
  const earlierResults = sumAmounts([resultOf(rows), -result]);
  const equity = sumAmounts([sumClassBalance(rows, 'PATRIMONIO'), earlierResults]);
  return { rows, result, earlierResults, equity };
}
