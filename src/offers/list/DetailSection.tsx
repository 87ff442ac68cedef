/*
 * Draws one titled block of the plan detail: a list of labelled facts, then whatever children the
 * caller adds. Facts without text are dropped first, so callers can pass a fixed list and leave
 * gaps in it.
 */
import type { ReactNode } from 'react';
import type { DetailFact } from '@/offers/list/offerDetailSections';
import styles from './OfferDetailModal.module.css';

interface DetailSectionProps {
  title: string;
  facts?: DetailFact[];
  children?: ReactNode;
}

/**
 * Labels serve as React keys, so they must differ within one section.
 */
export function DetailSection({ title, facts = [], children }: DetailSectionProps) {
  // With nothing left the `dl` is omitted, while title and children still show.
  const shown = facts.filter(({ text }) => text);
  return (
    <section className={styles.section}>
      <h3>{title}</h3>
      {shown.length > 0 && (
        <dl className={styles.facts}>
          {shown.map(({ label, text, look }) => (
            <div key={label} data-look={look}>
              <dt>{label}</dt>
              <dd>{text}</dd>
            </div>
          ))}
        </dl>
      )}
      {children}
    </section>
  );
}
