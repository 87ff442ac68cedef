import type { ReactNode } from 'react';
import { formatDay } from '@/core/formatting/dateFormats';
import styles from './Simulation.module.css';

export interface PayStepProps {
  /** When it is due, YYYY-MM-DD. */
  day: string;
  kind: string;
  title: string;
  ribbon?: string;
  children: ReactNode;
}

export function PayStep({ day, kind, title, ribbon, children }: PayStepProps) {
  return (
    <section className={`layout-stack-md ${styles.step}`} aria-label={kind}>
      <header>
        <time dateTime={day}>
          <strong>{Number(day.slice(8))}</strong>
          {formatDay(day, { month: 'short' }).toUpperCase()}
        </time>
        <div>
          <small className="muted">{kind}</small>
          <h3>{title}</h3>
        </div>
        {ribbon && <span className={styles.ribbon}>{ribbon}</span>}
      </header>
      {children}
    </section>
  );
}
