import { useState } from 'react';
import { TabMenu } from '@/controls/TabMenu';
import { accountColorStyle } from '@/finance/expenses/accounts/accountColors';
import type { AccountShare } from '@/finance/expenses/list/expenseListing';
import { formatExpensePesos } from '@/finance/expenses/list/expenseTexts';
import styles from './ExpenseCards.module.css';

const MODES = [
  { id: 'BARRAS', label: 'Barras' },
  { id: 'DISTRIBUCION', label: 'Lista' },
] as const;

export function ExpenseDistributionCard({ shares }: { shares: readonly AccountShare[] }) {
  const [mode, setMode] = useState<(typeof MODES)[number]['id']>('BARRAS');
  const hasBars = mode === 'BARRAS';
  return (
    <section className={`card ${styles.card}`} aria-label="Distribucion por Cuenta">
      <header>
        <h2>Distribucion por Cuenta</h2>
        <TabMenu
          tabs={MODES}
          active={mode}
          onSelect={(id) => setMode(id)}
          label="Forma de la distribución"
        />
      </header>
      <ul className={`${styles.lines} ${styles.scrolling}`}>
        {shares.map(({ key, label, color, total, share }) => (
          <li key={key} style={{ '--account': color }}>
            {hasBars ? (
              <span style={{ color: accountColorStyle(color).color }}>{label}</span>
            ) : (
              <span className={styles.dotted}>{label}</span>
            )}
            <b className="num">{formatExpensePesos(total)}</b>
            {hasBars && (
              <span className={styles.bar}>
                <i key={share} style={{ '--share': `${share}%` }} />
                <small className="num muted">{Math.round(share)}%</small>
              </span>
            )}
          </li>
        ))}
      </ul>
    </section>
  );
}
