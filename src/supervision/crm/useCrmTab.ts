/*
 * Keeps the open CRM tab in step with the app's navigation entry. A choice pushes an entry and
 * sets the state; the browser's back and forward buttons set the state from the entry they reach.
 */
import { useEffect, useState } from 'react';
import {
  type AppNavState,
  pushModuleView,
  readAppNavState,
} from '@/controls/navigation/appNavState';

const CRM_TABS = [
  'DASHBOARD',
  'PIPELINE',
  'OPORTUNIDADES',
  'ACTIVIDADES',
  'TAREAS',
  'COTIZACIONES',
  'PLAN_ACCION',
] as const;

export type CrmTab = (typeof CRM_TABS)[number];

function tabOf(entry: AppNavState | null): CrmTab {
  const isOwn = entry?.adminView === 'CRM' && entry.adminModule === 'CRM';
  return CRM_TABS.find((tab) => isOwn && tab === entry.adminModuleView) ?? 'DASHBOARD';
}

/** The open tab. In the office each choice is an entry of the browser's history; other hosts have none. */
export function useCrmTab(): [CrmTab, (tab: CrmTab) => void] {
  const [tab, setTab] = useState(() => tabOf(readAppNavState()));

  useEffect(() => {
    const follow = () => {
      const entry = readAppNavState();
      // Entries of other views leave the tab alone; a CRM entry without a known tab opens
      // DASHBOARD.
      if (entry?.adminView !== 'CRM') return;
      setTab(tabOf(entry));
      window.scrollTo(0, 0);
    };
    window.addEventListener('popstate', follow);
    return () => window.removeEventListener('popstate', follow);
  }, []);

  const choose = (next: CrmTab) => {
    if (next === tab) return;
    // Pushing an entry fires no `popstate`, so the state must be set here as well.
    pushModuleView('CRM', next);
    setTab(next);
    window.scrollTo(0, 0);
  };
  return [tab, choose];
}
