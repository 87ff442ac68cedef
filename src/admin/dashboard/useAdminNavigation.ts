import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { screenParentView } from '@/admin/registry/screenParents';
import { screenModuleLoaders } from '@/admin/registry/screenRegistry';
import { ADMIN_MODULE_HOME, type AdminModuleHomeDetail } from '@/controls/navigation/adminEvents';
import type { ScreenId } from '@/controls/navigation/screenIds';

/** Handed to screens as `onNavigate` or `setAdminView`: loads the screen's code, then shows it; the last call wins. */
export type NavigateAdminView = (screen: ScreenId) => Promise<void>;

export interface AdminNavigationInput {
  adminView: ScreenId;
  setAdminView(next: ScreenId | ((current: ScreenId) => ScreenId)): void;
  goBackAdmin(): void;
  setSelectedClientId(clientCode: string): void;
  mobileHeaderMenuOpen: boolean;
  onCloseMobileHeaderMenu(): void;
}

export interface AdminNavigation {
  navigateAdminView: NavigateAdminView;
  /** Selects the client, "" for none, in the moment in which the screen opens. */
  navigateWithClient(screen: ScreenId, clientCode: string): Promise<void>;
  /** Choosing the open screen again leads to its first view. */
  onSideMenuNavigate: NavigateAdminView;
  /** The `onBack` of almost every screen. */
  goBackAdminView(): void;
  /** Back to the screen that opened a client's indicators or invoices. */
  closeToReturnView(): void;
  /** Screen to which `closeToReturnView` leads. */
  setReturnView(screen: ScreenId): void;
  /** Opens the client's indicators and remembers from where. */
  onViewClientKPI(clientCode: string): void;
}

export function useAdminNavigation({
  adminView,
  setAdminView,
  goBackAdmin,
  setSelectedClientId,
  mobileHeaderMenuOpen,
  onCloseMobileHeaderMenu,
}: AdminNavigationInput): AdminNavigation {
  const lastNavigation = useRef(0);
  const returnView = useRef<ScreenId | null>(null);
  // A screen that was opened while code was loading counts as the one before.
  const shownView = useRef(adminView);
  const closeMenu = useEffectEvent(() => {
    if (mobileHeaderMenuOpen) onCloseMobileHeaderMenu();
  });
  useLayoutEffect(() => {
    // Whoever opened the menu while the dashboard was still coming keeps it.
    if (shownView.current === adminView) return;
    shownView.current = adminView;
    closeMenu();
  }, [adminView]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every screen begins at its top
  useEffect(() => {
    window.scrollTo(0, 0);
  }, [adminView]);

  /** Runs `show` once the screen's code is there, unless another navigation has begun meanwhile. */
  const open = async (screen: ScreenId, show: () => void) => {
    lastNavigation.current += 1;
    const navigation = lastNavigation.current;
    onCloseMobileHeaderMenu();
    const load = screenModuleLoaders[screen];
    if (load) {
      try {
        await load();
      } catch (error) {
        console.error(`[Admin] No se pudo preparar el módulo ${screen}:`, error);
        return;
      }
    }
    if (lastNavigation.current === navigation) show();
  };

  const navigateAdminView = (screen: ScreenId) => open(screen, () => setAdminView(() => screen));

  // Both changes belong to one step: apart, the browser's history would get an entry for each.
  const navigateWithClient = (screen: ScreenId, clientCode: string) =>
    open(screen, () => {
      setSelectedClientId(clientCode);
      setAdminView(() => screen);
    });

  const goBackAdminView = () => {
    goBackAdmin();
    onCloseMobileHeaderMenu();
  };

  return {
    navigateAdminView,
    navigateWithClient,
    onSideMenuNavigate: (screen) =>
      open(screen, () => {
        const module = screenParentView[shownView.current] ?? shownView.current;
        if (screen === module) {
          const detail: AdminModuleHomeDetail = { view: screen };
          window.dispatchEvent(new CustomEvent(ADMIN_MODULE_HOME, { detail }));
        }
        setAdminView(() => screen);
      }),
    goBackAdminView,
    closeToReturnView() {
      const target = returnView.current;
      returnView.current = null;
      // The way back through the history selects the client of the earlier entry.
      if (target) void navigateWithClient(target, '');
      else goBackAdminView();
    },
    setReturnView(screen) {
      returnView.current = screen;
    },
    onViewClientKPI(clientCode) {
      returnView.current = adminView;
      void navigateWithClient('CLIENTE_KPI', clientCode);
    },
  };
}
