/*
 * Draws one figure of a report as a card, with its label as both heading and accessible name and
 * the caller's own lines below the value.
 */
import type { ReactNode } from 'react';
import styles from './Reports.module.css';

export interface FigureCardProps {
  kicker?: string;
  label: string;
  value: ReactNode;
  /** The lines below the figure. */
  children: ReactNode;
}

export function FigureCard({ kicker, label, value, children }: FigureCardProps) {
  return (
    <section className={`card ${styles.figureCard}`} aria-label={label}>
      {kicker && <small>{kicker}</small>}
      <h2>{label}</h2>
      <strong>{value}</strong>
      {children}
    </section>
  );
}
