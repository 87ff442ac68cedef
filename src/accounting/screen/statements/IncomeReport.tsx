/*
 * Lays out the income statement as one flat table: the accounts of each result class, a subtotal
 * after each class, and the period's result in the footer. computeResult gives the moved accounts
 * and the result together, so both cover the same days.
 */
import { AmountCells } from '@/accounting/screen/shell/AmountCells';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { LedgerTable } from '@/accounting/screen/shell/LedgerTable';
import { AnimatedAmount } from '@/accounting/screen/statements/AnimatedAmount';
import {
  naturalBalance,
  rowsOfClass,
  sumClassBalance,
} from '@/accounting/screen/statements/accountBalances';
import { computeResult } from '@/accounting/screen/statements/periodResult';
import type { ReportProps } from '@/accounting/screen/statements/reportProps';
import styles from './statements.module.css';

/**
 * The order here is the order of the sections. A class with no moved accounts still gets its total
 * line, with 0.
 */
const GROUPS = [
  ['INGRESO', 'Total ingresos'],
  ['COSTO', 'Total costos'],
  ['GASTO', 'Total gastos'],
] as const;

/**
 * Name and amount for a subtotal or the footer; the name spans the two text columns so that the
 * amount falls under Valor.
 */
function TotalCells({
  name,
  amount,
  className,
}: {
  name: string;
  amount: number;
  className?: string;
}) {
  return (
    <>
      <td colSpan={2} className={className}>
        {name}
      </td>
      <td className={`num ${className}`}>
        <AnimatedAmount valor={amount} />
      </td>
    </>
  );
}

export function IncomeReport({ comprobantes, cuentas, period }: ReportProps) {
  const { rows, result } = computeResult(comprobantes, cuentas, period);
  // Account rows and totals share one list, and only account rows have a cuenta, which is what
  // cellsOf checks. Both use naturalBalance, so an income account with more debits than credits
  // shows a negative amount and lowers its subtotal.
  const lines = GROUPS.flatMap(([accountClass, name]) => [
    ...rowsOfClass(rows, accountClass),
    { name, amount: sumClassBalance(rows, accountClass) },
  ]);
  // The footer puts the sign into words: -80.3 reads as a loss of 80.3, while 0 counts as a
  // profit.
  return (
    <LedgerTable
      label="Estado de resultados"
      texts={['Cuenta', 'Nombre']}
      amounts={['Valor']}
      rows={lines}
      cellsOf={(line) =>
        'cuenta' in line ? (
          <>
            <td className={styles.narrow}>{line.cuenta.code}</td>
            <td>{line.cuenta.name}</td>
            <AmountCells amounts={[naturalBalance(line)]} />
          </>
        ) : (
          <TotalCells {...line} className={styles.subtotal} />
        )
      }
      footer={
        <TotalCells
          name={result < 0 ? 'Pérdida del periodo' : 'Utilidad del periodo'}
          amount={Math.abs(result)}
          className={`${styles.result} ${result < 0 ? shared.loss : shared.gain}`}
        />
      }
    />
  );
}
