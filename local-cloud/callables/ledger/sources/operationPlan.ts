import type { LineaComprobante } from '@/accounting/services/accountingRecords';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { Fields, Value } from '../../../contract';
import type { Books } from '../books';
import { trimmedOf } from '../requestChecks';

/** Why an operation, or a part of it, doesn't reach the books. */
export interface Problem {
  code:
    | 'FUENTE_MODIFICADA_CONTABILIZADA'
    | 'FUENTE_MODIFICADA_PERIODO_CERRADO'
    | 'FUENTE_CAMBIO_CONTABILIZADA'
    | 'FUENTE_YA_NO_CONTABILIZABLE'
    | 'COSTO_HISTORICO_FALTANTE'
    | 'CUENTA_PAGO_SIN_CONFIGURAR'
    | 'COMPROBANTE_DESCUADRADO'
    | 'CUENTA_SIN_ASOCIAR'
    | 'PERIODO_NO_ABIERTO'
    | 'RECAUDO_SIN_METODO';
  message: string;
}

/** Pesos on the debit side; a negative amount is a credit. */
export type Entry = readonly [accountId: string, amount: number];

/** A voucher that a source should have. */
export interface PlannedVoucher {
  sourceType: string;
  description: string;
  /** The source's own amounts: a change of these is a change of the source. */
  amounts: readonly number[];
  /** The account, where the source names one. */
  account?: string;
  /** Asked only when the voucher is written, with the VAT rates and the payment account of that moment. */
  entries(): readonly Entry[] | Problem;
}

export interface OperationPlan {
  /** YYYY-MM-DD. */
  date: string;
  party: string;
  vouchers: readonly PlannedVoucher[];
  /** What is wrong with the source itself. */
  problem?: Problem;
  /** How an incident names a source that no list of the application holds. */
  named?: { description: string; partyName: string };
}

/** Null for a source that doesn't belong into the books. */
export type Planner = (books: Books, id: string, source: Fields) => OperationPlan | null;

/** Pesos to the cent; NaN for what is no amount, which no voucher takes. */
export function amountOf(value: Value | undefined): number {
  const amount = typeof value === 'number' ? value : Number(trimmedOf(value) || Number.NaN);
  return Number.isFinite(amount) ? roundToCents(amount) : Number.NaN;
}

export const partyOf = (contactId: Value | undefined, name: Value | undefined): string =>
  trimmedOf(contactId) || `nombre:${trimmedOf(name) || 'Sin nombre'}`;

/** The document, and whom it concerns. */
export const describe = (document: string, name: Value | undefined): string =>
  [document, trimmedOf(name)].filter(Boolean).join(' · ');

/** Names a payment among others to the same party. */
export const describePayment = (
  subject: string,
  amount: number,
  date: string,
  name: Value | undefined,
) => ({
  description: `${subject}: ${formatAccountingAmount(amount)}${date && ` del ${date}`}`,
  partyName: trimmedOf(name),
});

/** Money that leaves the till or the bank. */
export function payment(account: string, amount: number, from: string): readonly Entry[] | Problem {
  if (!from) {
    return {
      code: 'CUENTA_PAGO_SIN_CONFIGURAR',
      message: 'Define si los pagos salen de Caja o Bancos.',
    };
  }
  return [
    [account, amount],
    [from, -amount],
  ];
}

/** Leaves out the entries of 0, and names the party on the accounts that ask for one. */
export function toLines(
  books: Books,
  entries: readonly Entry[],
  description: string,
  party: string,
): LineaComprobante[] {
  return entries
    .map(([accountId, amount]) => ({ accountId, amount: roundToCents(amount) }))
    .filter(({ amount }) => amount !== 0)
    .map(({ accountId, amount }, place) => ({
      id: `L${place + 1}`,
      accountId,
      description,
      debit: Math.max(0, amount),
      credit: Math.max(0, -amount),
      ...(books.account(accountId)?.requiresThirdParty && { thirdPartyId: party }),
    }));
}
