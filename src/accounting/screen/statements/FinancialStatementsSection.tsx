/*
 * Shows one of five accounting reports, with controls for the report, the period and, in the
 * general ledger, the account. State holds just what the user chose; the period and account on
 * show are worked out from it on each render, so they follow the lists as these change. The same
 * books and period go to whichever report is open, and the other reports aren't mounted.
 */
import { useState } from 'react';
import shared from '@/accounting/screen/shell/accounting.module.css';
import type { Books } from '@/accounting/screen/statements/accountBalances';
import { findShownPeriod } from '@/accounting/screen/statements/defaultPeriod';
import { GeneralLedgerReport } from '@/accounting/screen/statements/GeneralLedgerReport';
import { IncomeReport } from '@/accounting/screen/statements/IncomeReport';
import { JournalReport } from '@/accounting/screen/statements/JournalReport';
import { PeriodPicker } from '@/accounting/screen/statements/PeriodPicker';
import { PositionReport } from '@/accounting/screen/statements/PositionReport';
import { TrialBalanceReport } from '@/accounting/screen/statements/TrialBalanceReport';
import { usedAccounts } from '@/accounting/screen/statements/trialBalance';
import { TabMenu } from '@/controls/TabMenu';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';

const REPORTS = [
  { id: 'SITUACION', label: 'Estado de situación' },
  { id: 'RESULTADOS', label: 'Estado de resultados' },
  { id: 'BALANCE', label: 'Balance de prueba' },
  { id: 'DIARIO', label: 'Libro diario' },
  { id: 'MAYOR', label: 'Libro mayor' },
] as const;

/**
 * Follows from REPORTS, whose `as const` keeps the ids as literals; without it this would be plain
 * string.
 */
type ReportId = (typeof REPORTS)[number]['id'];

export function FinancialStatementsSection({ comprobantes, cuentas, periodos }: Books) {
  const [report, setReport] = useState<ReportId>('SITUACION');
  const [periodId, setPeriodId] = useState('');
  const [chosenAccountId, setChosenAccountId] = useState('');
  const now = useWorkingMoment();
  // When no period is found, the picker is hidden and the reports are still drawn, without a
  // period.
  const period = findShownPeriod(periodId, periodos, todayBogotaISODate(now));
  // Only the general ledger needs accounts. For the other reports the empty list also hides the
  // account menu.
  const accounts = report === 'MAYOR' ? usedAccounts(comprobantes, cuentas) : [];
  // A choice that isn't in the list gives way to the first account, and an empty list gives "".
  // With accounts A and B and C chosen, A shows; the choice itself isn't cleared, so C shows again
  // if it comes back.
  const accountId = (accounts.find(({ id }) => id === chosenAccountId) ?? accounts[0])?.id ?? '';

  const openReport = (id: ReportId) => {
    setReport(id);
    // The chosen account outlasts a switch between MAYOR and BALANCE. Opening another report drops
    // it, so the ledger then starts again at its first account.
    if (id !== 'MAYOR' && id !== 'BALANCE') setChosenAccountId('');
  };

  // Passes on the one period shown in place of the whole list.
  const books = { comprobantes, cuentas, period };
  return (
    <div className="layout-stack-md">
      <div className={shared.bar}>
        <TabMenu label="Informes contables" tabs={REPORTS} active={report} onSelect={openReport} />
        {period && (
          <PeriodPicker withStatus periods={periodos} shown={period} onChoose={setPeriodId} />
        )}
        {accounts.length > 0 && (
          <select
            aria-label="Cuenta contable"
            value={accountId}
            onChange={({ target }) => setChosenAccountId(target.value)}
          >
            {accounts.map(({ id, code, name }) => (
              <option key={id} value={id}>{`${code} · ${name ?? 'Sin nombre'}`}</option>
            ))}
          </select>
        )}
      </div>
      {report === 'SITUACION' && <PositionReport {...books} />}
      {report === 'RESULTADOS' && <IncomeReport {...books} />}
      {report === 'BALANCE' && <TrialBalanceReport {...books} />}
      {/* Another list starts at its top. */}
      {report === 'DIARIO' && <JournalReport key={period?.id} {...books} />}
      {report === 'MAYOR' && (
        <GeneralLedgerReport key={`${period?.id} ${accountId}`} {...books} accountId={accountId} />
      )}
    </div>
  );
}
