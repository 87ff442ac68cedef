/*
 * Draws a table cell with the coverage as a badge, whose text and tint come from the same two
 * numbers and so agree.
 */
import {
  coverageColor,
  coverageLabel,
} from '@/intelligence/inventory-health/shared/inventoryFormats';
import styles from './cells.module.css';

/**
 * A stock of 0 outweighs the days: the badge is then a grey dash.
 */
export function CoverageCell({ days, stock }: { days: number; stock: number }) {
  return (
    <td className="num">
      <span className={`badge ${styles.tinted}`} style={{ '--tint': coverageColor(days, stock) }}>
        {coverageLabel(days, stock)}
      </span>
    </td>
  );
}
