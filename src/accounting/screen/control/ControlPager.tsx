import { ChevronLeft, ChevronRight } from 'lucide-react';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import type { Page } from '@/core/lists/pageOf';
import styles from './Control.module.css';

export function ControlPager({ shown, countsRows }: { shown: Page<unknown>; countsRows: boolean }) {
  const { set } = useAccountingScreen().control;
  const { page, pages, rows, total } = shown;
  const counts = countsRows ? ` · mostrando ${rows.length} de ${total}` : '';
  return (
    <footer className={`pager ${styles.pager}`}>
      <span className="range">{`Página ${page} de ${pages}${counts}`}</span>
      <button
        className="btn small"
        type="button"
        disabled={page <= 1}
        onClick={() => set({ page: page - 1 })}
      >
        <ChevronLeft aria-hidden="true" />
        Anterior
      </button>
      <button
        className="btn small"
        type="button"
        disabled={page >= pages}
        onClick={() => set({ page: page + 1 })}
      >
        Siguiente
        <ChevronRight aria-hidden="true" />
      </button>
    </footer>
  );
}
