import { ChevronLeft, ChevronRight } from 'lucide-react';
import { type OrderPages, PAGE_SIZES } from '@/orders/list/useOrderPages';

interface OrdersPagerProps {
  pages: OrderPages;
  total: number;
  isPhone: boolean;
}

export function OrdersPager({ pages: view, total, isPhone }: OrdersPagerProps) {
  const { page, pages, pageSize } = view;
  const first = (page - 1) * pageSize + 1;
  const turnTo = (next: number) => {
    view.setPage(next);
    // The table scrolls by itself, cards with the whole screen.
    if (isPhone) window.scrollTo(0, 0);
  };
  return (
    <footer className="pager">
      {isPhone ? null : (
        <>
          <span className="range">
            {`Mostrando ${first} - ${Math.min(total, page * pageSize)} de ${total}`}
          </span>
          <select
            aria-label="Pedidos por página"
            value={pageSize}
            onChange={(event) => view.setPageSize(Number(event.target.value))}
          >
            {PAGE_SIZES.map((size) => (
              <option key={size} value={size}>{`${size} por página`}</option>
            ))}
          </select>
        </>
      )}
      <button
        className="btn small"
        type="button"
        disabled={page === 1}
        onClick={() => turnTo(page - 1)}
      >
        <ChevronLeft aria-hidden="true" />
        {isPhone ? 'Ant' : 'Anterior'}
      </button>
      <span className="page">{isPhone ? `${page} / ${pages}` : `Página ${page} de ${pages}`}</span>
      <button
        className="btn small"
        type="button"
        disabled={page === pages}
        onClick={() => turnTo(page + 1)}
      >
        {isPhone ? 'Sig' : 'Siguiente'}
        <ChevronRight aria-hidden="true" />
      </button>
    </footer>
  );
}
