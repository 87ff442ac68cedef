import type { CSSProperties, ReactNode } from 'react';
import type { RankedEntry } from '@/routes/no-sales/noSaleSummary';
import styles from './RankedList.module.css';

export interface RankedListProps {
  title: string;
  icon: ReactNode;
  color: string;
  /** Largest first. */
  entries: readonly RankedEntry[];
  /** What they are counted from has come. */
  isCounted: boolean;
  /** Colours of an entry; the list's own when not given. */
  themeOf?(label: string): { text: string; bar: string };
}

export function RankedList(props: RankedListProps) {
  const { title, icon, color, entries, isCounted, themeOf } = props;
  const largest = entries[0]?.count ?? 1;
  return (
    <section className={`card ${styles.card}`} style={tones(color, color)}>
      <header className="card-header">
        <h2 className={`card-title ${styles.title}`}>
          {icon}
          {title}
        </h2>
      </header>
      {entries.length === 0 ? (
        <p className={styles.none}>{isCounted ? 'Sin datos registrados' : '…'}</p>
      ) : null}
      <ol className={styles.list}>
        {entries.map(({ label, count }, place) => {
          const theme = themeOf?.(label);
          return (
            <li key={label} style={theme && tones(theme.bar, theme.text)}>
              <span className={styles.label}>{`${place + 1}. ${label}`}</span>
              <b className={styles.count}>{count}</b>
              <span className={styles.track}>
                <span className={styles.bar} style={{ width: `${(100 * count) / largest}%` }} />
              </span>
            </li>
          );
        })}
      </ol>
    </section>
  );
}

function tones(bar: string, text: string): CSSProperties {
  const values = { '--bar': bar, '--words': text };
  return values;
}
