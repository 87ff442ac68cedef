import type { CuentaContable, LineaComprobante } from '@/accounting/services/accountingRecords';
import { takesLines } from '@/accounting/services/postingAccounts';
import { invalid } from './requestChecks';

/** NaN for an amount below zero or with parts of a cent. */
function toCents(amount: number): number {
  const cents = Math.round(amount * 100);
  return amount >= 0 && Number.isSafeInteger(cents) && cents / 100 === amount ? cents : Number.NaN;
}

/** Refuses lines that make no balanced voucher; gives their totals. */
export function checkVoucherLines(
  lines: readonly LineaComprobante[],
  accountOf: (code: string) => CuentaContable | undefined,
): { debit: number; credit: number } {
  if (lines.length < 2) throw invalid('El comprobante requiere al menos dos líneas válidas.');
  let debits = 0;
  let credits = 0;
  for (const { accountId, thirdPartyId, ...line } of lines) {
    const debit = toCents(line.debit);
    const credit = toCents(line.credit);
    if (Number.isNaN(debit + credit) || debit > 0 === credit > 0) {
      throw invalid(
        `La línea de la cuenta ${accountId} debe tener un solo valor, débito o crédito, mayor que cero y con máximo dos decimales.`,
      );
    }
    const account = accountOf(accountId);
    if (!account || !takesLines(account)) {
      throw invalid(`La cuenta ${accountId} no es una cuenta de movimiento activa.`);
    }
    if (account.requiresThirdParty && !thirdPartyId) {
      throw invalid(`La cuenta ${accountId} requiere identificar un tercero.`);
    }
    debits += debit;
    credits += credit;
  }
  if (debits !== credits) {
    throw invalid('El comprobante debe estar balanceado y tener el mismo total débito y crédito.');
  }
  return { debit: debits / 100, credit: credits / 100 };
}
