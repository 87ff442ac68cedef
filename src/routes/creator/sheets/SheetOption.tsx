import type { ReactNode } from 'react';
import styles from './Sheets.module.css';

interface SheetOptionProps {
  /** Only one of its list can be picked. */
  isSingle?: boolean;
  isPicked: boolean;
  /** Tints the option while it is picked. */
  color: string;
  /** Colour of a dot before the name. */
  swatch?: string;
  name: string;
  /** A figure at the end of the line. */
  note?: ReactNode;
  onPick(): void;
}

export function SheetOption(props: SheetOptionProps) {
  const { isSingle, isPicked, color, swatch, name, note, onPick } = props;
  return (
    <label className={styles.option} style={{ '--tone': color }}>
      <input type={isSingle ? 'radio' : 'checkbox'} checked={isPicked} onChange={onPick} />
      {swatch ? <span className={styles.swatch} style={{ background: swatch }} /> : null}
      <span className={`cut ${styles.name}`}>{name}</span>
      {note ? <span className="badge">{note}</span> : null}
    </label>
  );
}
