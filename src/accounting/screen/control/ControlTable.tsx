/*
 * Draws one page of a control list as a table whose rows can be ticked. The rows pass through the
 * search, then the date range, then `pageOf`, which cuts the page that is drawn and handed to the
 * pager. Search, range, page number and ticks all live in the shared control state, so the table
 * keeps none of its own and changes ticks through `set`. The caller supplies the wording and the
 * cells after the tick box.
 */
import { type ReactNode, useDeferredValue } from 'react';
import { ControlPager } from '@/accounting/screen/control/ControlPager';
import { type ControlRow, rowsFound, rowsInRange } from '@/accounting/screen/control/controlLists';
import { CONTROL_PAGE_SIZE } from '@/accounting/screen/control/controlState';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { EmptyState } from '@/controls/EmptyState';
import { PageCheckbox } from '@/controls/PageCheckbox';
import { pageOf } from '@/core/lists/pageOf';
import styles from './Control.module.css';

interface ControlTableProps<T> {
  label: string;
  /** Before the search and the date range. */
  rows: readonly ControlRow<T>[];
  emptyText: string;
  /**
   * Each text is also its column's React key, so no two may be equal. The tick column comes before
   * them and isn't listed.
   */
  headings: readonly string[];
  tickLabelOf(row: ControlRow<T>): string;
  /**
   * Disables the row's own checkbox. Without it every row's checkbox stays enabled.
   */
  isLocked?(record: T): boolean;
  /**
   * Must return one `td` per entry of `headings`, in the same order.
   */
  cellsOf(row: ControlRow<T>): ReactNode;
}

/**
 * Matched against the heading's exact text, so a tab that spells one differently loses the `num`
 * class.
 */
const RIGHT_ALIGNED = ['Valor', 'Acción'];

/** A hook of its own, so that neither a key nor a tick waits for a pass over the whole list. */
function useFilteredRows<T>(
  rows: readonly ControlRow<T>[],
  start: string,
  end: string,
  search: string,
) {
  // React first renders with the former search, which lets the typed letter appear, then filters
  // with the new one in a render that further typing can interrupt. The date range isn't deferred.
  const settledSearch = useDeferredValue(search);
  return rowsInRange(rowsFound(rows, settledSearch), start, end);
}

/** A page of the rows that pass the section's filters, each with its tick box. */
export function ControlTable<T>(props: ControlTableProps<T>) {
  const { label, rows, emptyText, headings, tickLabelOf, isLocked, cellsOf } = props;
  const { search, start, end, page, selectedIds, set } = useAccountingScreen().control;
  const found = useFilteredRows(rows, start, end, search);
  const shown = pageOf(found, page, CONTROL_PAGE_SIZE);
  // With nothing found, the header box would compare 0 with 0 and count as wholly ticked, so the
  // empty text replaces the whole table.
  if (shown.total === 0) return <EmptyState list={null} message={emptyText} />;

  const pageIds = shown.rows.map(({ id }) => id);
  // Ticks on other pages don't count here: with 15 rows shown, 4 of them ticked, the header box is
  // partial whatever else is selected.
  const tickedCount = pageIds.filter((id) => selectedIds.includes(id)).length;
  // Ticking adds to the selection without repeating an id and keeps the earlier order: [a, b] with
  // page [b, c] gives [a, b, c]. Unticking that page leaves [a], so ticks made on other pages
  // survive.
  const tick = (ids: string[], isTicked: boolean) =>
    set({
      selectedIds: isTicked
        ? [...new Set([...selectedIds, ...ids])]
        : selectedIds.filter((id) => !ids.includes(id)),
    });

  return (
    <div>
      <div className={`table-frame ${styles.frame}`}>
        <table className={`record-table ${styles.ticked}`} aria-label={label}>
          <thead>
            <tr>
              <th className={styles.tick}>
                {/* biome-ignore lint/a11y/noLabelWithoutControl: the checkbox is its control */}
                <label>
                  <PageCheckbox
                    label="Seleccionar página"
                    isWhole={tickedCount === pageIds.length}
                    isPartial={tickedCount > 0 && tickedCount < pageIds.length}
                    onTick={(isTicked) => tick(pageIds, isTicked)}
                  />
                  <span aria-hidden="true">Seleccionar página</span>
                </label>
              </th>
              {headings.map((heading) => (
                <th key={heading} className={RIGHT_ALIGNED.includes(heading) ? 'num' : undefined}>
                  {heading}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {shown.rows.map((row) => (
              <tr key={row.id} className={selectedIds.includes(row.id) ? 'selected' : undefined}>
                <td className={styles.tick}>
                  <label>
                    <input
                      type="checkbox"
                      aria-label={tickLabelOf(row)}
                      checked={selectedIds.includes(row.id)}
                      disabled={isLocked?.(row.record)}
                      onChange={({ target }) => tick([row.id], target.checked)}
                    />
                  </label>
                </td>
                {cellsOf(row)}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      <ControlPager shown={shown} countsRows />
    </div>
  );
}
