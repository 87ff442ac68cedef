import { formatCOP } from '@/core/formatting/money';
import type { PayCycle } from '@/kpi/dashboard/payroll/payCycle';
import styles from './Simulation.module.css';

export function SettlementLines({ pay }: { pay: PayCycle }) {
  const rest = {
    label: `Restante Salario Base (${100 - pay.advancePercent}%)`,
    amount: pay.restOfBase,
    isDimmed: false,
  };
  const lines = [
    ...(pay.restOfBase > 0 ? [rest] : []),
    { label: 'Comisiones Totales', amount: pay.commissions, isDimmed: false },
    { label: 'Bonos / Incentivos', amount: pay.bonuses, isDimmed: pay.bonuses === 0 },
  ];
  return (
    <>
      <p className={styles.reached}>
        Meta alcanzada {pay.goalPercent.toFixed(1)}% · Comisión aplicada{' '}
        {(pay.commissionRate * 100).toFixed(2)}%
      </p>
      <dl className="facts">
        {lines.map(({ label, amount, isDimmed }, place) => (
          <div key={label}>
            <dt>{`${place + 1}. ${label}`}</dt>
            <dd className={isDimmed ? `num ${styles.dimmed}` : 'num'}>{formatCOP(amount)}</dd>
          </div>
        ))}
        <div className="sum">
          <dt>TOTAL A PAGAR</dt>
          <dd className="num">{formatCOP(pay.monthEnd)}</dd>
        </div>
      </dl>
    </>
  );
}
