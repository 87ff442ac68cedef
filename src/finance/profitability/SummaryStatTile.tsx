/*
 * Draws one labelled figure as a small description list, with an optional icon, tone and note.
 */
import type { ReactNode } from 'react';
import styles from './profitability.module.css';

export interface SummaryStatTileProps {
  label: string;
  /**
   * Ready to display: the caller formats the number or passes a placeholder.
   */
  value: string;
  /** Names a pair of tokens, `-deep` and `-tint`. */
  tone?: 'success' | 'danger' | 'warning' | 'moving';
  isHighlighted?: boolean;
  icon?: ReactNode;
  /** A line below the figure. */
  note?: string;
}

export function SummaryStatTile({
  label,
  value,
  tone,
  isHighlighted,
  icon,
  note,
}: SummaryStatTileProps) {
  // Without a tone no inline style is set and the colours are left to the stylesheet. 'danger'
  // takes `--danger-deep` for the text and `--danger-tint` for the background.
  return (
    <dl
      className={styles.tile}
      style={tone && { color: `var(--${tone}-deep)`, background: `var(--${tone}-tint)` }}
    >
      <dt>
        {icon}
        {label}
      </dt>
      <dd className={isHighlighted ? styles.highlighted : styles.amount}>{value}</dd>
      {note ? <dd>{note}</dd> : null}
    </dl>
  );
}
