import { ChevronLeft, ChevronRight } from 'lucide-react';
import { type ClientPages, PAGE_SIZES } from '@/clients/list/useClientPages';

export function ClientsPager({ view, isPhone }: { view: ClientPages; isPhone: boolean }) {
  const { page, pages, pageSize, found } = view;
  const first = (page - 1) * pageSize + 1;
  const turnTo = (next: number, button: HTMLElement) => {
    view.setPage(next);
    // The pager stands below the rows; the next ones are read from the top.
    button.closest('section')?.scrollIntoView({ behavior: 'instant' });
  };
  return (
    <footer className="pager">
      {isPhone ? null : (
        <>
          <span className="range">
            {`Mostrando ${first} - ${Math.min(page * pageSize, found.length)} de ${found.length}`}
          </span>
          <select
            aria-label="Clientes por página"
            value={pageSize}
            onChange={({ target }) => view.setPageSize(Number(target.value))}
          >
            {PAGE_SIZES.map((size) => (
              <option key={size} value={size}>{`${size} por pág`}</option>
            ))}
          </select>
        </>
      )}
      <button
        className="btn small"
        type="button"
        disabled={page === 1}
        onClick={({ currentTarget }) => turnTo(page - 1, currentTarget)}
      >
        <ChevronLeft aria-hidden="true" />
        {isPhone ? 'Ant' : 'Anterior'}
      </button>
      <span className="page">{`${page} / ${pages}`}</span>
      <button
        className="btn small"
        type="button"
        disabled={page === pages}
        onClick={({ currentTarget }) => turnTo(page + 1, currentTarget)}
      >
        {isPhone ? 'Sig' : 'Siguiente'}
        <ChevronRight aria-hidden="true" />
      </button>
    </footer>
  );
}
