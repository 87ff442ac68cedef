import { useEffect, useState } from 'react';
import { pushModuleView, readAppNavState } from '@/controls/navigation/appNavState';
import { requestBrowserBack } from '@/controls/navigation/browserBack';
import { useModuleHome } from '@/controls/navigation/useModuleHome';
import type { FinancialSubView } from '@/finance/profitability/financialSubView';

const REPORT = 'RENTABILIDAD_GLOBAL';
const OPENED: readonly FinancialSubView[] = ['PAGOS', 'WALLET', 'PRESUPUESTO'];

const toSubView = (name: unknown) => OPENED.find((view) => view === name) ?? 'GENERAL';

/** Null when the history entry is neither the screen's nor its report's. */
function subViewOfEntry(): FinancialSubView | null {
  const entry = readAppNavState();
  if (entry?.adminView === 'UTILIDAD')
    return toSubView(entry.adminModule === 'UTILIDAD' && entry.adminModuleView);
  const isReport = entry?.adminView === 'REPORTES' && entry.adminModuleView === REPORT;
  return isReport ? toSubView(entry.utilidadTab) : null;
}

/** Each sub-view has a history entry, so that going back closes it before it leaves the screen. */
export function useFinancialSubView(): [FinancialSubView, (view: FinancialSubView) => void] {
  const [view, setView] = useState(() => subViewOfEntry() ?? 'GENERAL');

  useEffect(() => {
    const follow = () => {
      const named = subViewOfEntry();
      if (named) setView(named);
    };
    window.addEventListener('popstate', follow);
    return () => window.removeEventListener('popstate', follow);
  }, []);

  useEffect(() => {
    if (view) window.scrollTo(0, 0);
  }, [view]);

  const open = (next: FinancialSubView) => {
    if (next === view) return;
    if (next === 'GENERAL' && subViewOfEntry() === view) return requestBrowserBack();
    if (next !== 'GENERAL' && subViewOfEntry() && !pushModuleView('UTILIDAD', next)) {
      pushModuleView('REPORTES', REPORT, { utilidadTab: next });
    }
    setView(next);
  };
  useModuleHome('UTILIDAD', () => open('GENERAL'));

  return [view, open];
}
