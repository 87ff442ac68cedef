import { formatCount } from '@/core/formatting/numberFormats';
import styles from './supervisorControls.module.css';

export interface CountersProps {
  /** Null for a figure that is on its way. */
  counts: Readonly<Record<string, number | null>>;
  /** On a phone; a desk has them all in one row. */
  columns: number;
}

/** Figures under their captions, in the order given. */
export function Counters({ counts, columns }: CountersProps) {
  return (
    <dl className={styles.counters} style={{ '--columns': columns }}>
      {Object.entries(counts).map(([caption, count]) => (
        <div key={caption} className="card">
          <dt>{caption}</dt>
          <dd>{count === null ? '…' : formatCount(count)}</dd>
        </div>
      ))}
    </dl>
  );
}
