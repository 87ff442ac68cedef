/*
 * Words the reader's place in a list, such as "Página 2 de 3 · mostrando 15 de 40", and writes the
 * page chosen in `PageSteps` back into the shared control filters.
 */
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { PageSteps } from '@/accounting/screen/shell/PageSteps';
import type { Page } from '@/core/lists/pageOf';

export function ControlPager({ shown, countsRows }: { shown: Page<unknown>; countsRows: boolean }) {
  const { set } = useAccountingScreen().control;
  const { page, pages, rows, total } = shown;
  const counts = countsRows ? ` · mostrando ${rows.length} de ${total}` : '';
  return (
    <PageSteps
      shown={shown}
      text={`Página ${page} de ${pages}${counts}`}
      onPage={(next) => set({ page: next })}
    />
  );
}
