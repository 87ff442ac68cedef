import type { ReactNode } from 'react';
import { InPages } from '@/intelligence/shared/InPages';
import styles from './HistorialProductos.module.css';

export interface Folding {
  expanded: boolean;
  onToggle(): void;
}

export interface FoldedListProps<T> extends Folding {
  list: readonly T[];
  /** Rows shown while folded. */
  few: number;
  /** The button that unfolds it; the number of rows follows. */
  unfoldLabel: string;
  children(rows: readonly T[], first: number): ReactNode;
}

/** The first rows of a list, and the way to all of them. */
export function FoldedList<T>(props: FoldedListProps<T>) {
  const { list, few, unfoldLabel, expanded, onToggle, children } = props;
  return (
    <>
      {expanded ? <InPages list={list}>{children}</InPages> : children(list.slice(0, few), 0)}
      {list.length > few ? (
        <div className={styles.more}>
          <button
            className="btn small"
            type="button"
            aria-expanded={expanded}
            onClick={() => onToggle()}
          >
            {expanded ? 'Ver menos' : `${unfoldLabel} - ${list.length}`}
          </button>
        </div>
      ) : null}
    </>
  );
}
