/*
 * Frames a support section as a card with a titled header and a body. The title also names the
 * section for assistive technology.
 */
import type { ReactNode, Ref } from 'react';
import styles from './Support.module.css';

interface SupportCardProps {
  title: string;
  text?: string;
  /** Stands beside the title. */
  aside?: ReactNode;
  /**
   * Reaches the section element itself, so a parent can scroll to it or focus it.
   */
  ref?: Ref<HTMLElement>;
  children?: ReactNode;
}

export function SupportCard({ title, text, aside, ref, children }: SupportCardProps) {
  return (
    <section ref={ref} className={`card ${styles.target}`} aria-label={title}>
      <header className="card-header">
        <h2 className="card-title">{title}</h2>
        {aside}
      </header>
      <div className="card-content layout-section">
        {text ? <p className={styles.note}>{text}</p> : null}
        {children}
      </div>
    </section>
  );
}
