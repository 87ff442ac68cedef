import type {
  AccountClass,
  ComprobanteContable,
  CuentaContable,
  PeriodoContable,
} from '@/accounting/services/accountingRecords';
import { roundToCents } from '@/core/formatting/roundToCents';
import { rememberForList } from '@/core/lists/rememberForList';

/** What every report is worked out from. */
export interface Books {
  comprobantes: ComprobanteContable[];
  /** By code. */
  cuentas: CuentaContable[];
  /** Newest first. */
  periodos: PeriodoContable[];
}

/** Pesos with cents. */
export interface AccountBalance {
  cuenta: CuentaContable;
  debitos: number;
  creditos: number;
  /** By the account's own nature. */
  saldo: number;
}

export interface DebitCreditPair {
  debito: number;
  credito: number;
}

/** Days YYYY-MM-DD. */
export interface DayRange {
  /** Included. */
  desde?: string;
  /** Included. */
  hasta?: string;
  /** The first day left out. */
  antesDe?: string;
}

export const NO_MOVEMENT: DebitCreditPair = { debito: 0, credito: 0 };

/** A reversed voucher counts, and so does its reversal: together they come to nothing. */
export function countsIn(
  { status, date }: ComprobanteContable,
  { desde, hasta, antesDe }: DayRange,
) {
  if (status === 'BORRADOR') return false;
  return (!desde || date >= desde) && (!hasta || date <= hasta) && (!antesDe || date < antesDe);
}

export const daysOf = (period: PeriodoContable | undefined): DayRange => ({
  desde: period?.startDate,
  hasta: period?.endDate,
});

const sumsByRange = rememberForList<ComprobanteContable, Map<string, Map<string, DebitCreditPair>>>(
  () => new Map(),
);

/** Debits and credits by account id; added up once for each list and range. */
export function sumByAccount(
  vouchers: ComprobanteContable[],
  range: DayRange,
): ReadonlyMap<string, DebitCreditPair> {
  const key = [range.desde, range.hasta, range.antesDe].join('|');
  const known = sumsByRange(vouchers).get(key);
  if (known) return known;
  const sums = new Map<string, DebitCreditPair>();
  for (const voucher of vouchers) {
    if (!countsIn(voucher, range)) continue;
    for (const { accountId, debit, credit } of voucher.lines) {
      const sum = sums.get(accountId) ?? { debito: 0, credito: 0 };
      sum.debito = roundToCents(sum.debito + debit);
      sum.credito = roundToCents(sum.credito + credit);
      sums.set(accountId, sum);
    }
  }
  sumsByRange(vouchers).set(key, sums);
  return sums;
}

/** One balance an account, in their order. */
function computeAccountBalances(
  vouchers: ComprobanteContable[],
  accounts: CuentaContable[],
  range: DayRange = {},
): AccountBalance[] {
  const sums = sumByAccount(vouchers, range);
  return accounts.map((cuenta) => {
    const { debito, credito } = sums.get(cuenta.id) ?? NO_MOVEMENT;
    const saldo = roundToCents(cuenta.nature === 'DEBITO' ? debito - credito : credito - debito);
    return { cuenta, debitos: debito, creditos: credito, saldo };
  });
}

/** Those of the posting accounts that have moved. */
export const movedBalances = (
  vouchers: ComprobanteContable[],
  accounts: CuentaContable[],
  range: DayRange,
): AccountBalance[] =>
  computeAccountBalances(vouchers, accounts, range).filter(
    ({ cuenta, debitos, creditos }) => cuenta.allowsPosting && (debitos !== 0 || creditos !== 0),
  );

const DEBIT_CLASSES: readonly AccountClass[] = ['ACTIVO', 'COSTO', 'GASTO'];

/** The balance with the sign of the account's class, not of its nature. */
export function naturalBalance({ cuenta, debitos, creditos }: AccountBalance): number {
  const isDebit = DEBIT_CLASSES.includes(cuenta.accountClass);
  return roundToCents(isDebit ? debitos - creditos : creditos - debitos);
}

export const sumAmounts = (amounts: number[]): number =>
  roundToCents(amounts.reduce((sum, amount) => sum + amount, 0));

export const rowsOfClass = (rows: AccountBalance[], accountClass: AccountClass): AccountBalance[] =>
  rows.filter(({ cuenta }) => cuenta.accountClass === accountClass && cuenta.allowsPosting);

export function sumClassBalance(rows: AccountBalance[], accountClass: AccountClass): number {
  return sumAmounts(rowsOfClass(rows, accountClass).map(naturalBalance));
}

/** Above 0 a debit, below 0 a credit. */
export function splitDebitCredit(amount: number): DebitCreditPair {
  return { debito: Math.max(0, amount), credito: Math.max(0, -amount) };
}
