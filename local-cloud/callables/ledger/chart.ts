import type { CuentaContable } from '@/accounting/services/accountingRecords';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import { isHexColor } from '@/finance/expenses/accounts/accountColors';
import type { Fields, Transaction, Value } from '../../contract';
import { recordsOf } from '../orders/fieldReaders';
import type { Books } from './books';
import { invalid, refused, requireId, trimmedOf } from './requestChecks';

const LONGEST_NAME = 120;
const DEEPEST_LEVEL = 6;
const CODE_TAKEN = 'Ya existe una cuenta con ese código.';

/** What debts and their interest are booked on. */
const OBLIGATION_CODES = ['2105', '2335', '233505', '2380', '5305'];

export const baseAccountsOf = (companyId: string): CuentaContable[] =>
  buildAccountingSetup(companyId, '2000-01-01', 1).cuentas;

export function requireName(value: Value | undefined): string {
  const name = trimmedOf(value);
  if (!name) throw invalid('Escribe el nombre de la cuenta.');
  if (name.length > LONGEST_NAME) {
    throw invalid(`El nombre de la cuenta admite máximo ${LONGEST_NAME} caracteres.`);
  }
  return name;
}

export function requireColor(value: Value | undefined): string {
  const color = trimmedOf(value);
  if (!isHexColor(color)) throw invalid('El color debe ser "#" y seis dígitos hexadecimales.');
  return color;
}

const colorOf = ({ color }: Fields) => (color ? { color: requireColor(color) } : {});

/** Class, nature and level are the parent's, whatever was sent. */
function toSubaccount(sent: Fields, parent: CuentaContable | undefined): CuentaContable {
  const code = trimmedOf(sent.code);
  if (!parent) throw invalid(`La cuenta ${code} no tiene su cuenta de resumen en el catálogo.`);
  if (parent.allowsPosting) {
    throw invalid(`La cuenta ${parent.code} es de movimiento y no admite subcuentas.`);
  }
  if (!/^\d{2,12}$/.test(code) || !code.startsWith(parent.code) || code === parent.code) {
    throw invalid(
      `El código debe comenzar por ${parent.code}, agregar nuevos dígitos y tener máximo 12.`,
    );
  }
  const allowsPosting = sent.allowsPosting === true;
  return {
    id: code,
    companyId: parent.companyId,
    code,
    name: requireName(sent.name),
    accountClass: parent.accountClass,
    nature: parent.nature,
    parentId: parent.code,
    level: Math.min(parent.level + 1, DEEPEST_LEVEL),
    allowsPosting,
    requiresThirdParty: allowsPosting && sent.requiresThirdParty === true,
    requiresCostCenter: allowsPosting && sent.requiresCostCenter === true,
    active: true,
    ...colorOf(sent),
  };
}

/** A whole chart as a client sent it. Of a base account only name and colour are its own: automatic entries count on the rest. */
export function requireChart(companyId: string, sent: Value | undefined): CuentaContable[] {
  const list = recordsOf(sent);
  const byCode = new Map(list.map((account) => [trimmedOf(account.code), account]));
  if (byCode.size < list.length) throw invalid(CODE_TAKEN);

  const chart = new Map<string, CuentaContable>();
  for (const base of baseAccountsOf(companyId)) {
    const own = byCode.get(base.code);
    if (!own) throw invalid(`Al catálogo le falta la cuenta base ${base.code}.`);
    chart.set(base.code, { ...base, name: requireName(own.name), ...colorOf(own) });
  }
  const parentsFirst = [...byCode].sort(([one], [other]) => one.length - other.length);
  for (const [code, own] of parentsFirst) {
    if (!chart.has(code)) chart.set(code, toSubaccount(own, chart.get(trimmedOf(own.parentId))));
  }
  return [...chart.values()];
}

export function storeAccount(tx: Transaction, collection: string, account: CuentaContable): void {
  tx.set(`${collection}/${account.code}`, { ...account, updatedAt: tx.now });
}

export function addSubaccount(books: Books, sent: Fields): CuentaContable {
  const account = toSubaccount(sent, books.account(trimmedOf(sent.parentId)));
  if (books.account(account.code)) throw refused(CODE_TAKEN);
  storeAccount(books.tx, books.paths.cuentas, account);
  return account;
}

export function changeAccount(books: Books, accountId: Value | undefined, change: Fields): void {
  const { tx, paths } = books;
  const code = requireId(accountId, 'Cuenta contable');
  if (!books.account(code)) throw refused(`La cuenta ${code} no existe.`);
  tx.update(`${paths.cuentas}/${code}`, { ...change, updatedAt: tx.now });
}

export function addObligationAccounts(books: Books): void {
  for (const account of baseAccountsOf(books.companyId)) {
    if (OBLIGATION_CODES.includes(account.code) && !books.account(account.code)) {
      storeAccount(books.tx, books.paths.cuentas, account);
    }
  }
}
