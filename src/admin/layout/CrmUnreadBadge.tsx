/*
 * Draws an unread count as a small badge, with a compact variant for tight places.
 */
import styles from './CrmUnreadBadge.module.css';

/** Draws nothing for 0; "9+" above 9. */
export function CrmUnreadBadge({
  count = 0,
  compact = false,
}: {
  count?: number;
  compact?: boolean;
}) {
  // The negated test also catches NaN, which count <= 0 would let through.
  if (!(count > 0)) return null;
  return (
    <span className={compact ? `${styles.badge} ${styles.compact}` : styles.badge}>
      {count > 9 ? '9+' : count}
    </span>
  );
}
