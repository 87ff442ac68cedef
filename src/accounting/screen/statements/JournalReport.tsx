/*
 * Shows the vouchers of a period as a journal, one card each, and renders only the stretch of the
 * list that useListWindow asks for. The report picks and orders the vouchers once, then hands them
 * to the window with a map from account id to code.
 */
import { VoucherLines } from '@/accounting/screen/shell/VoucherLines';
import { journalOf, voucherNumber } from '@/accounting/screen/statements/generalLedger';
import type { ReportProps } from '@/accounting/screen/statements/reportProps';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { EmptyState } from '@/controls/EmptyState';
import { useListWindow } from '@/controls/useListWindow';
import styles from './statements.module.css';

const BLOCK = { height: 190 };

/**
 * An account id that the chart lacks is shown as it is, in place of a code.
 */
function JournalEntry({
  voucher,
  codes,
}: {
  voucher: ComprobanteContable;
  codes: Map<string, string>;
}) {
  return (
    <article className={`card ${styles.entry}`}>
      <header>
        <strong>{`${voucherNumber(voucher)} · ${voucher.description}`}</strong>
        <span className="num muted">{voucher.date}</span>
      </header>
      <VoucherLines lines={voucher.lines} accountText={(id) => codes.get(id) ?? id} />
    </article>
  );
}

/** Apart from the report, so that scrolling doesn't sort the vouchers again. */
function JournalWindow({
  vouchers,
  codes,
}: {
  vouchers: ComprobanteContable[];
  codes: Map<string, string>;
}) {
  // Vouchers from first up to but not including end are rendered; the two spaces become padding
  // that stands in for those left out.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    vouchers.length,
    BLOCK,
  );
  // data-index is the place in the whole list, not in the slice: with first at 20, the fourth card
  // rendered gets 23.
  return (
    <section ref={listRef} className={styles.journal} aria-label="Libro diario">
      <div style={{ paddingTop: spaceBefore, paddingBottom: spaceAfter }}>
        {vouchers.slice(first, end).map((voucher, place) => (
          <div key={voucher.id} ref={measureRow} data-index={first + place}>
            <JournalEntry voucher={voucher} codes={codes} />
          </div>
        ))}
      </div>
    </section>
  );
}

export function JournalReport({ comprobantes, cuentas, period }: ReportProps) {
  const vouchers = journalOf(comprobantes, period);
  // Returning early is allowed here because the hook lives in JournalWindow, which is therefore
  // never mounted with an empty list.
  if (vouchers.length === 0) {
    return <EmptyState list={null} message="No hay comprobantes contabilizados en este período." />;
  }
  return (
    <JournalWindow vouchers={vouchers} codes={new Map(cuentas.map(({ id, code }) => [id, code]))} />
  );
}
