import type { ReactNode } from 'react';
import styles from './KpiDashboard.module.css';

export interface KpiCardGridProps {
  /** Other cards are about to take these ones' place. */
  isCatchingUp?: boolean;
  /** A builder lies over it. */
  isCovered?: boolean;
  children: ReactNode;
}

/** Four columns at a desk, one on a phone. */
export function KpiCardGrid({ isCatchingUp, isCovered, children }: KpiCardGridProps) {
  return (
    <section
      className={styles.grid}
      aria-label="Indicadores"
      data-catching-up={isCatchingUp || undefined}
      data-covered={isCovered || undefined}
    >
      {children}
    </section>
  );
}
