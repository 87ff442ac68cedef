/*
 * Shows the financial position at the period's end: assets, liabilities and equity as blocks, then
 * a band with equity plus the period's result. All figures come from one computePosition call,
 * whose rows run up to the end date while result covers the period alone.
 */
import shared from '@/accounting/screen/shell/accounting.module.css';
import { AnimatedAmount } from '@/accounting/screen/statements/AnimatedAmount';
import {
  naturalBalance,
  rowsOfClass,
  sumAmounts,
} from '@/accounting/screen/statements/accountBalances';
import { computePosition } from '@/accounting/screen/statements/periodResult';
import type { ReportProps } from '@/accounting/screen/statements/reportProps';
import type { AccountClass } from '@/accounting/services/accountingRecords';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';
import styles from './statements.module.css';

interface BlockLine {
  name: string;
  amount: number;
}

/**
 * Shown in an empty block only; the total is still summed from the real lines and comes to 0.
 */
const NO_LINES: BlockLine[] = [{ name: 'Sin movimientos', amount: 0 }];

/**
 * Names serve as React keys, so they must be unique within a block; the account code at the front
 * sees to that.
 */
function Block({ title, lines }: { title: string; lines: BlockLine[] }) {
  return (
    <section className={`card ${styles.block}`} aria-label={title}>
      <h2 className="card-title">{title}</h2>
      <dl>
        {(lines.length > 0 ? lines : NO_LINES).map(({ name, amount }) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd className="num">{formatAccountingAmount(amount)}</dd>
          </div>
        ))}
        <div className={styles.total}>
          <dt>{`Total ${title.toLowerCase()}`}</dt>
          <dd>
            <AnimatedAmount valor={sumAmounts(lines.map(({ amount }) => amount))} />
          </dd>
        </div>
      </dl>
    </section>
  );
}

export function PositionReport({ comprobantes, cuentas, period }: ReportProps) {
  const { rows, result, earlierResults, equity } = computePosition(comprobantes, cuentas, period);
  // Signed by class, not by the account's nature: an asset account credited with 30 and never
  // debited shows -30 and lowers the assets total.
  const linesOf = (accountClass: AccountClass) =>
    rowsOfClass(rows, accountClass).map((row) => ({
      name: `${row.cuenta.code} · ${row.cuenta.name}`,
      amount: naturalBalance(row),
    }));
  // Left out when 0, but a loss carried over is listed with its minus sign.
  const carried = earlierResults
    ? [{ name: 'Resultados de periodos anteriores', amount: earlierResults }]
    : [];
  // equity already contains earlierResults, so the band adds just the period's result. With equity
  // 1250 and a result of -80.3 it shows 1169.7, which is what assets less liabilities must come to
  // when the vouchers balance.
  return (
    <>
      <div className={styles.blocks}>
        <Block title="Activos" lines={linesOf('ACTIVO')} />
        <Block title="Pasivos" lines={linesOf('PASIVO')} />
        <Block title="Patrimonio" lines={[...linesOf('PATRIMONIO'), ...carried]} />
      </div>
      <p className={`${shared.band} ${result < 0 ? shared.loss : shared.gain}`}>
        <strong>Patrimonio + resultado acumulado del periodo</strong>
        <AnimatedAmount valor={sumAmounts([equity, result])} />
      </p>
    </>
  );
}
