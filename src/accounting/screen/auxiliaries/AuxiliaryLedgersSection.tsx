/*
 * Shows one group of auxiliary accounts at a time, with its total, its accounts and, for some
 * groups, the parties behind them. The chosen group and period are the only state. On a render,
 * findShownPeriod settles the period, groupBalances turns the vouchers into rows and a total, and
 * the tables draw the result. PartyBalances goes back to the vouchers with the same end date and
 * the same accounts, so both tables cover the same movements.
 */
import { useState } from 'react';
import {
  AUXILIARY_GROUP_IDS,
  AUXILIARY_GROUPS,
  type AuxiliaryGroupId,
  accountsOfGroup,
  groupBalances,
} from '@/accounting/screen/auxiliaries/auxiliaryGroups';
import { PartyBalances, type PartySources } from '@/accounting/screen/auxiliaries/PartyBalances';
import { AmountCells } from '@/accounting/screen/shell/AmountCells';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { LedgerTable } from '@/accounting/screen/shell/LedgerTable';
import { type Books, naturalBalance } from '@/accounting/screen/statements/accountBalances';
import { findShownPeriod } from '@/accounting/screen/statements/defaultPeriod';
import { PeriodPicker } from '@/accounting/screen/statements/PeriodPicker';
import { EmptyState } from '@/controls/EmptyState';
import { TabMenu } from '@/controls/TabMenu';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';

export type AuxiliaryLedgersSectionProps = Books & PartySources;

/**
 * Built once from the group ids, so a group added there gets its tab without a change here.
 */
const TABS = AUXILIARY_GROUP_IDS.map((id) => ({ id, label: AUXILIARY_GROUPS[id].title }));

export function AuxiliaryLedgersSection(props: AuxiliaryLedgersSectionProps) {
  // What remains in `sources` is the lists that name third parties; they pass through untouched to
  // PartyBalances.
  const { comprobantes, cuentas, periodos, ...sources } = props;
  const [groupId, setGroupId] = useState<AuxiliaryGroupId>('CAJA_BANCOS');
  const [periodId, setPeriodId] = useState('');
  const now = useWorkingMoment();
  // The result can be undefined, which is why its end date is read with `?.` further down; the
  // balances then get no closing day. The day comes from the Bogotá calendar, not from the
  // browser's time zone.
  const period = findShownPeriod(periodId, periodos, todayBogotaISODate(now));
  // `partySign` is set for COBRAR and PAGAR alone, so the other tabs end after the table of
  // accounts.
  const { title, description, partySign } = AUXILIARY_GROUPS[groupId];
  const { rows, total } = groupBalances(groupId, comprobantes, cuentas, period);
  return (
    <div className="layout-stack-md">
      <div className={shared.bar}>
        <TabMenu
          label="Auxiliares contables"
          tabs={TABS}
          active={groupId}
          onSelect={(id) => setGroupId(id)}
        />
        <PeriodPicker periods={periodos} shown={period} onChoose={setPeriodId} />
      </div>
      <section className={shared.band} aria-label={title}>
        <div>
          <strong>{title}</strong>
          <p className="muted">{description}</p>
        </div>
        <span>{formatAccountingAmount(total)}</span>
      </section>
      {rows.length === 0 ? (
        <EmptyState
          list={null}
          message="No existen movimientos contabilizados para este auxiliar."
        />
      ) : (
        <LedgerTable
          label="Saldos por cuenta"
          texts={['Cuenta contable']}
          amounts={['Débitos', 'Créditos', 'Saldo']}
          rows={rows}
          cellsOf={(row) => (
            <>
              <td className={shared.wide}>
                <strong>{row.cuenta.code}</strong> · {row.cuenta.name}
              </td>
              <AmountCells amounts={[row.debitos, row.creditos, naturalBalance(row)]} />
            </>
          )}
        />
      )}
      {partySign && (
        <PartyBalances
          {...sources}
          comprobantes={comprobantes}
          accounts={accountsOfGroup(groupId, cuentas)}
          hasta={period?.endDate}
          sign={partySign}
        />
      )}
    </div>
  );
}
