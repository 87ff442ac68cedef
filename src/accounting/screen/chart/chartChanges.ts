import { accountColor } from '@/accounting/screen/chart/accountTree';
import type { CuentaContable } from '@/accounting/services/accountingRecords';

export interface SubaccountDraft {
  parentId: string;
  code: string;
  name: string;
  color: string;
  allowsPosting: boolean;
  requiresThirdParty: boolean;
  requiresCostCenter: boolean;
}

/** What a form of the chart asks for; `account` is the parent of a new one. */
export type ChartChange = { account: CuentaContable } & (
  | { kind: 'subaccount'; draft: SubaccountDraft }
  | { kind: 'name' | 'color'; value: string }
);

const MAX_LEVEL = 6;

/** The first free code of two more digits; the parent's own when all 99 are taken. */
function suggestSubaccountCode(parent: CuentaContable, accounts: CuentaContable[]): string {
  const taken = new Set(accounts.map(({ code }) => code));
  const codes = Array.from(
    { length: 99 },
    (_, place) => parent.code + String(place + 1).padStart(2, '0'),
  );
  return codes.find((code) => !taken.has(code)) ?? parent.code;
}

/** What a form holds when it opens. */
export function startChange(
  kind: ChartChange['kind'],
  account: CuentaContable,
  accounts: CuentaContable[],
): ChartChange {
  const color = accountColor(account);
  if (kind !== 'subaccount')
    return { kind, account, value: kind === 'name' ? account.name : color };
  const draft = {
    parentId: account.id,
    code: suggestSubaccountCode(account, accounts),
    name: '',
    color,
    allowsPosting: true,
    requiresThirdParty: false,
    requiresCostCenter: false,
  };
  return { kind, account, draft };
}

export const trimChange = (change: ChartChange): ChartChange =>
  change.kind === 'subaccount'
    ? { ...change, draft: { ...change.draft, name: change.draft.name.trim() } }
    : { ...change, value: change.value.trim() };

/** Why the change can't be made; "" when it can. */
export function findChangeProblem(change: ChartChange, accounts: CuentaContable[]): string {
  if (change.kind !== 'subaccount') return change.value ? '' : 'Escribe el nombre de la cuenta.';
  const { code, name } = change.draft;
  const parentCode = change.account.code;
  if (!/^\d{2,12}$/.test(code) || !code.startsWith(parentCode) || code === parentCode) {
    return `El código debe comenzar por ${parentCode}, agregar nuevos dígitos y tener máximo 12.`;
  }
  if (!name) return 'Escribe el nombre de la subcuenta.';
  return accounts.some((account) => account.code === code)
    ? 'Ya existe una cuenta con ese código.'
    : '';
}

/** The whole chart after the change, for one that isn't installed yet. */
export function applyChange(
  change: ChartChange,
  accounts: CuentaContable[],
  companyId: string,
): CuentaContable[] {
  const { id, accountClass, nature, level } = change.account;
  if (change.kind !== 'subaccount') {
    return accounts.map((one) => (one.id === id ? { ...one, [change.kind]: change.value } : one));
  }
  const { draft } = change;
  const place = { accountClass, nature, level: Math.min(MAX_LEVEL, level + 1) };
  return [...accounts, { ...draft, ...place, id: draft.code, companyId, active: true }];
}
