import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { handOverClient } from '@/admin/registry/handOvers';
import type { ReportViewId } from '@/admin/reports/reportCards';
import {
  type AppNavState,
  isAppNavState,
  pushModuleView,
  readAppNavState,
} from '@/controls/navigation/appNavState';
import { requestBrowserBack } from '@/controls/navigation/browserBack';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { useModuleHome } from '@/controls/navigation/useModuleHome';
import type { InventoryHealthTabId } from '@/intelligence/inventory-health/inventoryHealthTabs';
import { handOverProduct } from '@/products/record/productHandover';

export interface ReportNavigationInput {
  canOpen(view: string): boolean;
  onBack(): void;
  onNavigate(view: ScreenId): void;
}

export interface ReportNavigation {
  /** "DASHBOARD" for the grid; a history entry may name a view that doesn't exist. */
  view: 'DASHBOARD' | ReportViewId | (string & {});
  /** Tab with which the inventory report opens. */
  inventoryTab: InventoryHealthTabId;
  /** Does nothing when the role may not see the report. */
  openReportView(view: ReportViewId): void;
  openInventoryHealth(tab: InventoryHealthTabId): void;
  reportsBack(): void;
  // Links from one report to another.
  onOpenClient(clientCode: string): void;
  onOpenProduct(sku: string): void;
  onOpenOffers(): void;
  onOpenOrderDraft(): void;
}

/** A view with the views that led to it, oldest first. */
interface Place {
  view: string;
  trail: readonly string[];
}

const SCREEN = 'REPORTES';
const GRID: Place = { view: 'DASHBOARD', trail: [] };

/** Whether the entry stands for a view inside the hub, not for the screen as the dashboard opened it. */
const isOwnEntry = (entry: AppNavState | null) =>
  entry?.adminView === SCREEN && entry.adminModule === SCREEN;

function placeOf(entry: AppNavState | null): Place {
  const { adminModuleView: view, adminModuleHistory: trail } = entry ?? {};
  if (!isOwnEntry(entry) || typeof view !== 'string') return GRID;
  const isText = (item: unknown) => typeof item === 'string';
  return { view, trail: Array.isArray(trail) ? trail.filter(isText) : [] };
}

/** The hub's views as entries of the browser history, laid over the dashboard's entry. */
export function useReportNavigation(input: ReportNavigationInput): ReportNavigation {
  const { canOpen, onBack, onNavigate } = input;
  const [place, setPlace] = useState(() => placeOf(readAppNavState()));
  const [inventoryTab, setInventoryTab] = useState<InventoryHealthTabId>('MATRIX');
  /** On the way to the grid's entry: reports may have put entries of their own on top of the hub's. */
  const isGoingHome = useRef(false);

  const onPopState = useEffectEvent(({ state }: PopStateEvent) => {
    if (!isAppNavState(state) || state.adminView !== SCREEN) {
      isGoingHome.current = false;
    } else if (isGoingHome.current && isOwnEntry(state)) {
      history.back();
    } else {
      isGoingHome.current = false;
      setPlace(placeOf(state));
    }
  });
  useEffect(() => {
    const follow = (event: PopStateEvent) => onPopState(event);
    window.addEventListener('popstate', follow);
    return () => window.removeEventListener('popstate', follow);
  }, []);

  useModuleHome(SCREEN, () => {
    if (place.trail.length && isOwnEntry(readAppNavState())) {
      isGoingHome.current = true;
      history.go(-place.trail.length);
    }
    setPlace(GRID);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: every view begins at its top
  useEffect(() => {
    window.scrollTo(0, 0);
  }, [place.view]);

  const openReportView = (view: ReportViewId) => {
    if (view === place.view || !canOpen(view)) return;
    const trail = [...place.trail, place.view];
    pushModuleView(SCREEN, view, { adminModuleHistory: trail });
    setPlace({ view, trail });
  };
  const openInventoryHealth = (tab: InventoryHealthTabId) => {
    setInventoryTab(tab);
    openReportView('SALUD_INVENTARIO');
  };

  return {
    view: place.view,
    inventoryTab,
    openReportView,
    openInventoryHealth,
    reportsBack() {
      const previous = place.trail.at(-1);
      const isGrid = place.view === GRID.view;
      if (!isGrid && isOwnEntry(readAppNavState())) requestBrowserBack();
      else if (previous !== undefined)
        setPlace({ view: previous, trail: place.trail.slice(0, -1) });
      else if (isGrid) onBack();
      else setPlace(GRID);
    },
    onOpenClient(clientCode) {
      handOverClient(clientCode);
      openReportView('INTELIGENCIA_CLIENTES');
    },
    onOpenProduct(sku) {
      handOverProduct(sku);
      openReportView('HISTORIAL_PRODUCTOS');
    },
    onOpenOffers: () => onNavigate('OFERTAS'),
    onOpenOrderDraft: () => openInventoryHealth('PEDIDO'),
  };
}
