import { type AccountingPaths, accountingPaths } from '@/accounting/services/accountingPaths';
import type { CuentaContable } from '@/accounting/services/accountingRecords';
import { companyIdFromNit } from '@/accounting/services/companyActivation';
import { readStoredAccount } from '@/accounting/services/storedLedger';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { textOf } from '../../access/person';
import type { Transaction, Value } from '../../contract';
import { recordOf } from '../orders/fieldReaders';
import { refused, requireId } from './requestChecks';

/** A company's active books, for the length of one transaction. */
export interface Books {
  tx: Transaction;
  companyId: string;
  paths: AccountingPaths;
  /** YYYY-MM-DD; earlier operations aren't booked. */
  startDate: string;
  /** 1105, 1110, or "" while nobody has chosen. */
  paymentAccount: string;
  now: Date;
  /** In Bogota. */
  today: string;
  account(code: string): CuentaContable | undefined;
}

export const isPaymentAccount = (code: string): boolean => code === '1105' || code === '1110';

/** Works something out once for the opened books, so that a batch doesn't read it for each operation. */
export function oncePerBooks<T, B extends object = Books>(read: (books: B) => T): (books: B) => T {
  const known = new WeakMap<B, { value: T }>();
  return (books) => {
    const entry = known.get(books) ?? { value: read(books) };
    known.set(books, entry);
    return entry.value;
  };
}

/** The company of the NIT in the settings; "" while that is no real one. */
export function settingsCompanyId(tx: Transaction): string {
  const { companyNit } = recordOf(tx.get('configuracion/ajustesApp')?.settings);
  if (!companyNit) return '';
  try {
    return companyIdFromNit(companyNit);
  } catch {
    return '';
  }
}

/** Null before the activation. */
export function openBooks(
  tx: Transaction,
  companyId = settingsCompanyId(tx),
  now = tx.now.toDate(),
): Books | null {
  if (!companyId) return null;
  const paths = accountingPaths(companyId);
  const company = tx.get(paths.empresa);
  if (!company?.configuracionContable) return null;

  const paymentAccount = textOf(recordOf(company.automatizacionContable).cuentaPagoEgresos);
  const accounts = new Map<string, CuentaContable>();
  return {
    tx,
    companyId,
    paths,
    startDate: textOf(recordOf(company.configuracionContable).fechaInicio),
    paymentAccount: isPaymentAccount(paymentAccount) ? paymentAccount : '',
    now,
    today: todayBogotaISODate(now),
    account(code) {
      if (!accounts.has(code) && /^\d+$/.test(code)) {
        const stored = tx.get(`${paths.cuentas}/${code}`);
        if (stored) accounts.set(code, readStoredAccount(stored));
      }
      return accounts.get(code);
    },
  };
}

export const requireCompanyId = (value: Value | undefined): string =>
  requireId(value, 'Identificador de empresa');

export function requireBooks(tx: Transaction, companyId: string): Books {
  const books = openBooks(tx, companyId);
  if (!books) throw refused('La contabilidad aún no está inicializada.');
  return books;
}
