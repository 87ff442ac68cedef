/*
 * Shows the current page of entries as a table with a pager below it. Paging state is owned by
 * `paging`, so this component only asks for another page or size and draws the rows it is given.
 * Rights and actions pass through untouched to each row.
 */
import { useRef } from 'react';
import { InboxRow } from '@/accounting/mailbox/InboxRow';
import { INBOX_PAGE_SIZES, type InboxEntry } from '@/accounting/mailbox/inboxEntries';
import type { InboxActions, MailboxRights } from '@/accounting/mailbox/useInboxActions';
import type { Pages } from '@/controls/usePages';
import styles from './BuzonErp.module.css';

export interface InboxListProps {
  /**
   * Supplies the rows to draw as well as the page number, which counts from 1.
   */
  paging: Pages<InboxEntry>;
  rights: MailboxRights;
  actions: InboxActions;
}

export function InboxList({ paging, rights, actions }: InboxListProps) {
  const { page, pages } = paging;
  const frameRef = useRef<HTMLDivElement>(null);
  // The pager sits below the table, so without the scroll a reader would be left at the foot of
  // the new page. The frame element stays the same when its rows change, which is why scrolling
  // needn't wait for the new rows.
  const turnTo = (wanted: number) => {
    paging.onPage(wanted);
    frameRef.current?.scrollIntoView();
  };

  // On page 1 of 1 both pager buttons are disabled; on page 2 of 3 they ask for 1 and 3. Rows are
  // keyed by record id, so a row keeps its identity when live changes move it. The size options
  // have no `value` attribute, so the select reports their text, and `Number` turns it back into a
  // number.
  return (
    <div>
      <div ref={frameRef} className={`table-frame ${styles.frame}`}>
        <table className="record-table">
          <thead>
            <tr>
              <th>Proveedor</th>
              <th>Estado</th>
              <th>Correo</th>
              <th>Recibida</th>
              <th className="num">Total</th>
              <th className="num">Acciones</th>
            </tr>
          </thead>
          <tbody>
            {paging.rows.map((entry) => (
              <InboxRow key={entry.record.id} entry={entry} rights={rights} actions={actions} />
            ))}
          </tbody>
        </table>
      </div>
      <footer className={`pager ${styles.pager}`}>
        <button
          className="btn small"
          type="button"
          disabled={page <= 1}
          onClick={() => turnTo(page - 1)}
        >
          ← Anterior
        </button>
        <span className="page">{`Página ${page} de ${pages}`}</span>
        <button
          className="btn small"
          type="button"
          disabled={page >= pages}
          onClick={() => turnTo(page + 1)}
        >
          Siguiente →
        </button>
        <span className={styles.count}>{`Total: ${paging.total} facturas`}</span>
        <label className="with-icon">
          Ver:
          <select
            aria-label="Cantidad de facturas visibles"
            value={paging.pageSize}
            onChange={({ target }) => paging.onPageSize(Number(target.value))}
          >
            {INBOX_PAGE_SIZES.map((size) => (
              <option key={size}>{size}</option>
            ))}
          </select>
        </label>
      </footer>
    </div>
  );
}
