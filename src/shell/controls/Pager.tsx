import { ChevronLeft, ChevronRight } from 'lucide-react';

export interface PagerProps {
  /** From 1. */
  page: number;
  pageSize: number;
  /** Rows on all pages. */
  total: number;
  onPage(page: number): void;
  /** With more than one size the reader can choose. */
  pageSizes?: readonly number[];
  onPageSize?(pageSize: number): void;
}

/** What part of a list is shown, and the way to the rest. */
export function Pager({ page, pageSize, total, onPage, pageSizes = [], onPageSize }: PagerProps) {
  if (total === 0) return null;
  const pages = Math.max(1, Math.ceil(total / pageSize));
  const current = Math.min(Math.max(1, page), pages);
  const first = (current - 1) * pageSize + 1;
  return (
    <footer className="pager">
      <span className="range">
        {`Mostrando ${first} - ${Math.min(total, first + pageSize - 1)} de ${total}`}
      </span>
      {onPageSize && pageSizes.length > 1 ? (
        <select
          aria-label="Filas por página"
          value={pageSize}
          onChange={(event) => onPageSize(Number(event.target.value))}
        >
          {pageSizes.map((size) => (
            <option key={size} value={size}>{`${size} por página`}</option>
          ))}
        </select>
      ) : null}
      {pages > 1 ? (
        <>
          <button
            className="btn small"
            type="button"
            disabled={current === 1}
            onClick={() => onPage(current - 1)}
          >
            <ChevronLeft aria-hidden="true" />
            Anterior
          </button>
          <span className="page">
            <span className="long">{`Página ${current} de ${pages}`}</span>
            <span className="short">{`${current} / ${pages}`}</span>
          </span>
          <button
            className="btn small"
            type="button"
            disabled={current === pages}
            onClick={() => onPage(current + 1)}
          >
            Siguiente
            <ChevronRight aria-hidden="true" />
          </button>
        </>
      ) : null}
    </footer>
  );
}
