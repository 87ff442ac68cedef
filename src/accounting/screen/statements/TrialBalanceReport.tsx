/*
 * Draws the trial balance: for each account the balance before the period, its movements and the
 * final balance, each split into debit and credit. One column table feeds the headings, the cells
 * and the footer totals, so the three can't drift apart.
 */
import { AmountCells } from '@/accounting/screen/shell/AmountCells';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { LedgerTable } from '@/accounting/screen/shell/LedgerTable';
import { AnimatedAmount } from '@/accounting/screen/statements/AnimatedAmount';
import { sumAmounts } from '@/accounting/screen/statements/accountBalances';
import type { ReportProps } from '@/accounting/screen/statements/reportProps';
import {
  buildTrialBalance,
  type TrialBalanceRow,
} from '@/accounting/screen/statements/trialBalance';

/**
 * A heading with the way to read its amount from a row. The headings are also the footer's React
 * keys, so no two may be alike.
 */
const COLUMNS: [heading: string, amountOf: (row: TrialBalanceRow) => number][] = [
  ['Anterior débito', (row) => row.saldoAnterior.debito],
  ['Anterior crédito', (row) => row.saldoAnterior.credito],
  ['Mov. débito', (row) => row.debito],
  ['Mov. crédito', (row) => row.credito],
  ['Final débito', (row) => row.saldoFinal.debito],
  ['Final crédito', (row) => row.saldoFinal.credito],
];

export function TrialBalanceReport({ comprobantes, cuentas, period }: ReportProps) {
  const rows = buildTrialBalance(comprobantes, cuentas, period);
  // Totals are summed from the same rows that are shown and rounded to cents. An empty list gives
  // 0 in every column.
  return (
    <LedgerTable
      label="Balance de prueba"
      texts={['Cuenta', 'Nombre']}
      amounts={COLUMNS.map(([heading]) => heading)}
      rows={rows}
      cellsOf={(row) => (
        <>
          <td>{row.codigo}</td>
          <td className={shared.wide}>{row.nombre}</td>
          <AmountCells amounts={COLUMNS.map(([, amountOf]) => amountOf(row))} />
        </>
      )}
      footer={
        <>
          <td>Totales</td>
          <td />
          {COLUMNS.map(([heading, amountOf]) => (
            <td key={heading} className="num">
              <AnimatedAmount valor={sumAmounts(rows.map(amountOf))} />
            </td>
          ))}
        </>
      }
    />
  );
}
