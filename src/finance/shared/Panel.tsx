import type { ReactNode } from 'react';
import styles from './finance.module.css';

export interface PanelProps {
  title: string;
  subtitle?: ReactNode;
  /** At the right of the title. */
  aside?: ReactNode;
  children: ReactNode;
}

/** A card of the finance screens. */
export function Panel({ title, subtitle, aside, children }: PanelProps) {
  return (
    <section className={`card ${styles.panel}`} aria-label={title}>
      <header>
        <div>
          <h2 className="card-title">{title}</h2>
          {subtitle ? <p className="muted">{subtitle}</p> : null}
        </div>
        {aside}
      </header>
      {children}
    </section>
  );
}
