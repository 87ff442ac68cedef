/*
 * Draws a labelled progress bar whose width and colour reach the stylesheet as custom properties.
 */
import styles from './crmControls.module.css';

export function ProgressBar({
  percent,
  color,
  label,
}: {
  percent: number;
  color: string;
  label: string;
}) {
  // Keeps the bar inside its track: 130 becomes 100 and -5 becomes 0.
  const share = Math.min(100, Math.max(0, percent));
  return (
    <div
      className={styles.progress}
      style={{ '--tone': color, '--share': `${share}%` }}
      role="progressbar"
      aria-label={label}
      aria-valuenow={Math.round(share)}
    />
  );
}
