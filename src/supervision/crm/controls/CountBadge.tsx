import styles from './crmControls.module.css';

/** A red count on the corner of a positioned button; nothing for 0, and "9+" above a `most` of 9. */
export function CountBadge({
  count,
  most = Number.POSITIVE_INFINITY,
}: {
  count: number;
  most?: number;
}) {
  return count > 0 ? (
    <span className={styles.count}>{count > most ? `${most}+` : count}</span>
  ) : null;
}
