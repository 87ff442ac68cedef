import type { ReactNode } from 'react';
import styles from './KpiCard.module.css';

export interface CardHeadingProps {
  icon: ReactNode;
  title: string;
  caption: string;
}

/** Stands in a `CardSurface`, whose colour its badge takes. */
export function CardHeading({ icon, title, caption }: CardHeadingProps) {
  return (
    <header className={styles.heading}>
      <span aria-hidden="true">{icon}</span>
      <h3>{title}</h3>
      <small>{caption}</small>
    </header>
  );
}
