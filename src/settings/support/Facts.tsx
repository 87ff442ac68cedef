import type { ReactNode } from 'react';
import styles from './Support.module.css';

type Fact = readonly [label: string, value: ReactNode];

/** Each label over its value. `facts` stand side by side, `texts` take a row each; one without a value is left out. */
export function Facts({
  facts = [],
  texts = [],
}: {
  facts?: readonly Fact[];
  texts?: readonly Fact[];
}) {
  const draw = ([label, value]: Fact, className?: string) =>
    value ? (
      <div key={label} className={className}>
        <dt>{label}</dt>
        <dd>{value}</dd>
      </div>
    ) : null;
  return (
    <dl className={styles.tiles}>
      {facts.map((fact) => draw(fact))}
      {texts.map((fact) => draw(fact, styles.whole))}
    </dl>
  );
}
