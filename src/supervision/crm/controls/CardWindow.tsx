import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { useListWindow } from '@/controls/useListWindow';
import styles from './crmControls.module.css';

export interface CardWindowProps<T> {
  records: readonly T[];
  /** Pixels that a card takes before it is measured. */
  height: number;
  className?: string;
  /** What people come for: a long list opens with the first such record on top. */
  isWanted?(record: T): boolean;
  children(record: T): ReactNode;
}

const GAP = 8;

/** Cards one below another. A short list grows with the page; a long one scrolls in itself and draws what is in view. */
export function CardWindow<T extends { id: string }>({
  records,
  height,
  className = '',
  isWanted,
  children,
}: CardWindowProps<T>) {
  const { listRef, measureRow, scrollToRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    records.length,
    { height, gap: GAP },
  );
  const isWindow = end - first < records.length;
  const goToWanted = useEffectEvent(() => {
    const place = isWanted ? records.findIndex(isWanted) : 0;
    if (place > 0) scrollToRow(place);
  });
  useEffect(() => {
    if (isWindow) goToWanted();
  }, [isWindow]);
  return (
    <div ref={listRef} className={`${isWindow ? styles.window : ''} ${className}`}>
      <ul
        className={styles.cards}
        style={{ gap: GAP, paddingTop: spaceBefore, paddingBottom: spaceAfter }}
      >
        {records.slice(first, end).map((record, place) => (
          <li key={record.id} ref={measureRow} data-index={first + place}>
            {children(record)}
          </li>
        ))}
      </ul>
    </div>
  );
}
