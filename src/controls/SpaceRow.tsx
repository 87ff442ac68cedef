import styles from './SpaceRow.module.css';

/** Stands in a table for the rows that aren't drawn. */
export function SpaceRow({ columns, height }: { columns: number; height: number }) {
  return height > 0 ? (
    <tr className={styles.space}>
      <td colSpan={columns} style={{ height }} />
    </tr>
  ) : null;
}
