/*
 * Defines the groups of auxiliary accounts and works out their balances. A group picks its
 * accounts by a pattern on the code; groupBalances narrows the chart with it, lets movedBalances
 * add up the vouchers and sums the rows into one total.
 */
import {
  movedBalances,
  naturalBalance,
  sumAmounts,
} from '@/accounting/screen/statements/accountBalances';
import type {
  ComprobanteContable,
  CuentaContable,
  PeriodoContable,
} from '@/accounting/services/accountingRecords';

/**
 * The order here is the order of the tabs.
 */
export const AUXILIARY_GROUP_IDS = [
  'CAJA_BANCOS',
  'COBRAR',
  'PAGAR',
  'INVENTARIOS',
  'IVA',
] as const;

export type AuxiliaryGroupId = (typeof AUXILIARY_GROUP_IDS)[number];

interface AuxiliaryGroup {
  title: string;
  description: string;
  /** Tests an account's code. */
  codes: RegExp;
  /** Where balances are kept by third party: 1 for debits less credits, -1 for the reverse. */
  partySign?: 1 | -1;
}

/**
 * The patterns don't overlap: 2205 falls under PAGAR, which takes 21 to 23, while 2408 belongs to
 * IVA. None has the `g` flag, so `test` keeps no position between calls and the patterns can be
 * shared.
 */
export const AUXILIARY_GROUPS: Readonly<Record<AuxiliaryGroupId, AuxiliaryGroup>> = {
  CAJA_BANCOS: {
    title: 'Caja y bancos',
    description: 'Disponibilidad de efectivo y cuentas bancarias.',
    codes: /^(?:1105|1110)$/,
  },
  COBRAR: {
    title: 'Cuentas por cobrar',
    description: 'Saldos de clientes y demás deudores.',
    codes: /^13/,
    partySign: 1,
  },
  PAGAR: {
    title: 'Cuentas por pagar',
    description: 'Proveedores y otras obligaciones pendientes.',
    codes: /^2[123]/,
    partySign: -1,
  },
  INVENTARIOS: {
    title: 'Inventarios',
    description: 'Saldo contable de mercancías e inventarios.',
    codes: /^14/,
  },
  IVA: {
    title: 'IVA',
    description: 'IVA generado, descontable y pendiente de conciliación electrónica.',
    codes: /^2408/,
  },
};

/**
 * Summary accounts are left out even when their code matches.
 */
export const accountsOfGroup = (
  id: AuxiliaryGroupId,
  accounts: CuentaContable[],
): CuentaContable[] =>
  accounts.filter(
    ({ code, allowsPosting }) => allowsPosting && AUXILIARY_GROUPS[id].codes.test(code),
  );

/** From the first voucher to the period's end. */
export function groupBalances(
  id: AuxiliaryGroupId,
  vouchers: ComprobanteContable[],
  accounts: CuentaContable[],
  period: PeriodoContable | undefined,
) {
  const rows = movedBalances(vouchers, accountsOfGroup(id, accounts), { hasta: period?.endDate });
  // The total adds the natural balances of the very rows returned, so it can't differ from the
  // table.
  return { rows, total: sumAmounts(rows.map(naturalBalance)) };
}
