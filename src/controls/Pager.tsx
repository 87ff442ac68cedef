import { ChevronLeft, ChevronRight } from 'lucide-react';
import { useIsMobile } from '@/core/viewport/viewportStore';

export interface PagerProps {
  /** From 1. */
  page: number;
  pageSize: number;
  /** Rows on all pages. */
  total: number;
  /** `button`: the pressed one, below the rows. */
  onPage(page: number, button: HTMLElement): void;
  /** With sizes the reader can choose, on wide screens. */
  pageSizes?: readonly number[];
  onPageSize?(pageSize: number): void;
  /** What the rows are, for the choice of a size; "Filas" when not given. */
  rowsName?: string;
  /** Short words on wide screens, too. */
  isTerse?: boolean;
}

/** What part of a list is shown, and the way to the rest. */
export function Pager(props: PagerProps) {
  const { page, pageSize, total, onPage, pageSizes, onPageSize, rowsName = 'Filas' } = props;
  const isNarrow = useIsMobile();
  const isTerse = isNarrow || props.isTerse;
  const pages = Math.max(1, Math.ceil(total / pageSize));
  const first = (page - 1) * pageSize + 1;
  return (
    <footer className="pager">
      {isNarrow ? null : (
        <span className="range">
          {`Mostrando ${first} - ${Math.min(total, page * pageSize)} de ${total}`}
        </span>
      )}
      {pageSizes && !isNarrow ? (
        <select
          aria-label={`${rowsName} por página`}
          value={pageSize}
          onChange={({ target }) => onPageSize?.(Number(target.value))}
        >
          {pageSizes.map((size) => (
            <option
              key={size}
              value={size}
            >{`${size} ${isTerse ? 'por pág' : 'por página'}`}</option>
          ))}
        </select>
      ) : null}
      <button
        className="btn small"
        type="button"
        disabled={page <= 1}
        onClick={({ currentTarget }) => onPage(page - 1, currentTarget)}
      >
        <ChevronLeft aria-hidden="true" />
        {isNarrow ? 'Ant' : 'Anterior'}
      </button>
      <span className="page">{isTerse ? `${page} / ${pages}` : `Página ${page} de ${pages}`}</span>
      <button
        className="btn small"
        type="button"
        disabled={page >= pages}
        onClick={({ currentTarget }) => onPage(page + 1, currentTarget)}
      >
        {isNarrow ? 'Sig' : 'Siguiente'}
        <ChevronRight aria-hidden="true" />
      </button>
    </footer>
  );
}
