import { listPageButtons } from '@/dispatch/history/manifestList';
import styles from './ManifestHistory.module.css';

export interface HistoryPagerProps {
  /** From 1. */
  page: number;
  pages: number;
  onPage(page: number): void;
}

export function HistoryPager({ page, pages, onPage }: HistoryPagerProps) {
  return (
    <nav className={styles.pager} aria-label="Paginación del historial">
      <button
        type="button"
        className="btn small"
        aria-label="Página anterior"
        disabled={page === 1}
        onClick={() => onPage(page - 1)}
      >
        «
      </button>
      {listPageButtons(pages, page).map((number, place) =>
        number === null ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: a gap is known by its place alone
          <span key={`gap-${place}`}>…</span>
        ) : (
          <button
            key={number}
            type="button"
            className={number === page ? 'btn small secondary' : 'btn small'}
            aria-current={number === page ? 'page' : undefined}
            onClick={() => onPage(number)}
          >
            {number}
          </button>
        ),
      )}
      <button
        type="button"
        className="btn small"
        aria-label="Página siguiente"
        disabled={page === pages}
        onClick={() => onPage(page + 1)}
      >
        »
      </button>
    </nav>
  );
}
