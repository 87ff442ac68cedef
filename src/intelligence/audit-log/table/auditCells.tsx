// Cells and rows that the four tables share.
import { ChevronDown, ChevronUp, Trash2 } from 'lucide-react';
import type { ReactNode } from 'react';
import { formatAuditDay, formatAuditTime } from '@/products/cost-audit/auditDates';
import type { AuditColumn } from './AuditTable';
import styles from './AuditTable.module.css';

/**
 * Goes with MomentCells: two heads here, two cells there, in the same order. A change to one needs
 * the same change in the other.
 */
export const MOMENT_COLUMNS: readonly AuditColumn[] = [
  { name: 'Fecha', width: 148 },
  { name: 'Hora', width: 92 },
];

export function MomentCells({ at }: { at: unknown }) {
  return (
    <>
      <td>{formatAuditDay(at)}</td>
      <td className={styles.time}>{formatAuditTime(at)}</td>
    </>
  );
}

/**
 * The order's id gets its own line only when it differs from the invoice number. Both are trimmed
 * for the comparison, so "A-1 " and "A-1" count as the same and show once.
 */
export function InvoiceCell({ facturaNum, pedidoId }: { facturaNum: string; pedidoId: string }) {
  return (
    <td>
      <b>{facturaNum}</b>
      {pedidoId.trim() !== facturaNum.trim() && (
        <small className="cut" title={pedidoId}>
          Pedido: {pedidoId}
        </small>
      )}
    </td>
  );
}

/** At most two lines of the text; all of it as the tooltip. */
export function LongTextCell({ text, children = text }: { text: string; children?: ReactNode }) {
  // Children can replace what is shown, with marked-up text for instance, while the tooltip keeps
  // the plain text.
  return (
    <td title={text}>
      <span className={styles.twoLines}>{children}</span>
    </td>
  );
}

interface UnfoldCellProps {
  isOpen: boolean;
  title?: string;
  onToggle(): void;
}

/**
 * Holds no state: the caller owns isOpen and must change it in onToggle, or the label and
 * aria-expanded stay as they are.
 */
export function UnfoldCell({ isOpen, title, onToggle }: UnfoldCellProps) {
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <td>
      <button
        className="btn small"
        type="button"
        title={title}
        aria-expanded={isOpen}
        onClick={onToggle}
      >
        {isOpen ? 'Ocultar' : 'Ver'}
        <Chevron aria-hidden="true" />
      </button>
    </td>
  );
}

/**
 * The icon is hidden from screen readers, so the title is what names the button. The click calls
 * onDelete at once; any question to the user belongs to the caller.
 */
export function DeleteCell({ title, onDelete }: { title: string; onDelete(): void }) {
  return (
    <td>
      <button className="icon-btn danger" type="button" title={title} onClick={onDelete}>
        <Trash2 aria-hidden="true" />
      </button>
    </td>
  );
}

/** Across all columns; its content stays in view while the table scrolls sideways. */
export function WideRow({ columns, children }: { columns: number; children: ReactNode }) {
  // The count must equal the table's columns, or the row won't span the full width.
  return (
    <tr className={styles.wide}>
      <td colSpan={columns}>
        <div>{children}</div>
      </td>
    </tr>
  );
}

interface ValueChangeProps {
  before: string;
  after: string;
  trend?: 'rise' | 'fall';
}

/**
 * The trend is not worked out from the two texts; without one, the new value carries no
 * data-trend.
 */
export function ValueChange({ before, after, trend }: ValueChangeProps) {
  return (
    <span className={styles.change}>
      <s>{before}</s> ➔ <b data-trend={trend}>{after}</b>
    </span>
  );
}
