import { CountedPesos } from '@/finance/expenses/list/CountedPesos';
import type { ExpenseListing } from '@/finance/expenses/list/expenseListing';
import { formatExpensePesos } from '@/finance/expenses/list/expenseTexts';
import styles from './ExpenseCards.module.css';

export interface ExpenseTotalCardProps {
  listing: ExpenseListing;
  /** False while the expenses load or after their failure: a total of 0 would be untrue. */
  isKnown: boolean;
}

const CIRCLE = { cx: 50, cy: 50, r: 44, pathLength: 100 };

export function ExpenseTotalCard({ listing, isKnown }: ExpenseTotalCardProps) {
  const top = listing.shares.slice(0, 4);
  const sumBefore = (place: number, figure: 'share' | 'total') =>
    top.slice(0, place).reduce((sum, account) => sum + account[figure], 0);
  return (
    <section className={`card ${styles.card}`} aria-label="Total Egresos (Gastos)">
      <h2>Total Egresos (Gastos)</h2>
      <p className={styles.total}>
        {isKnown ? <CountedPesos amount={listing.total} /> : <strong>—</strong>}
        {isKnown && <span className="muted">{listing.rows.length} registros en periodo</span>}
      </p>
      <div className={styles.top}>
        <div className={styles.ring}>
          <svg key={listing.total} viewBox="0 0 100 100" aria-hidden="true">
            <circle {...CIRCLE} stroke="var(--progress-track)" />
            {top.map(({ key, color, share }, place) => (
              <circle
                key={key}
                {...CIRCLE}
                className={styles.arc}
                stroke={color}
                strokeDasharray={`${share} 100`}
                strokeDashoffset={-sumBefore(place, 'share')}
              />
            ))}
          </svg>
          <p>
            <small className="muted">Top 4</small>
            <b>{isKnown ? formatExpensePesos(sumBefore(4, 'total')) : '—'}</b>
          </p>
        </div>
        <ul className={styles.lines}>
          {top.map(({ key, label, color, share }) => (
            <li key={key} style={{ '--account': color }}>
              <span className={styles.dotted}>{label}</span>
              <b className="num">{share.toFixed(1)}%</b>
            </li>
          ))}
        </ul>
      </div>
    </section>
  );
}
