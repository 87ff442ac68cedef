import { useEffect, useState } from 'react';
import {
  type AppNavState,
  isAppNavState,
  pushModuleView,
  readAppNavState,
} from '@/controls/navigation/appNavState';
import { requestBrowserBack } from '@/controls/navigation/browserBack';
import { useModuleHome } from '@/controls/navigation/useModuleHome';

const SCREEN = 'AJUSTES';
export const GRID = 'DASHBOARD';

function viewOf(entry: AppNavState | null): string {
  const isOwn = entry?.adminView === SCREEN && entry.adminModule === SCREEN;
  return isOwn && typeof entry.adminModuleView === 'string' ? entry.adminModuleView : GRID;
}

/** The open card as an entry of the browser history, laid over the dashboard's entry. */
export function useAjustesNavigation() {
  const [view, setView] = useState(() => viewOf(readAppNavState()));

  useEffect(() => {
    const follow = ({ state }: PopStateEvent) => {
      if (isAppNavState(state) && state.adminView === SCREEN) setView(viewOf(state));
    };
    window.addEventListener('popstate', follow);
    return () => window.removeEventListener('popstate', follow);
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every view begins at its top
  useEffect(() => {
    window.scrollTo(0, 0);
  }, [view]);

  const open = (next: string) => {
    if (next === view) return;
    pushModuleView(SCREEN, next, { adminModuleHistory: [GRID] });
    setView(next);
  };
  // A save that ends after its view was left must not close another one.
  const close = () => {
    if (view !== GRID && viewOf(readAppNavState()) === view) requestBrowserBack();
    else setView((shown) => (shown === view ? GRID : shown));
  };
  useModuleHome(SCREEN, close);

  return { view, open, close };
}
