import type { ReactNode } from 'react';
import styles from './Section.module.css';

export interface SectionProps {
  title: string;
  icon: ReactNode;
  /** Counts and buttons beside the title. */
  tools?: ReactNode;
  children: ReactNode;
}

/** A card under a title. */
export function Section({ title, icon, tools, children }: SectionProps) {
  return (
    <section className={`card ${styles.section}`} aria-label={title}>
      <header className="card-header">
        {icon}
        <h2 className="card-title">{title}</h2>
        {tools}
      </header>
      {children}
    </section>
  );
}
