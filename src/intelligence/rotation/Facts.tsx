import styles from './RotationAssistant.module.css';

export interface FactsProps {
  /** Values by their captions. */
  facts: Record<string, string | number>;
  isLarge?: boolean;
}

/** A few values side by side, each under its caption. */
export function Facts({ facts, isLarge }: FactsProps) {
  return (
    <dl className={isLarge ? 'figures' : styles.facts}>
      {Object.entries(facts).map(([caption, value]) => (
        <div key={caption}>
          <dt>{caption}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}
