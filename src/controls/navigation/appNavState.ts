import type { ScreenId } from '@/controls/navigation/screenIds';
import type { RoleCategory } from '@/core/users/roleCategories';

/** State of the browser history entries that the client writes. */
export interface AppNavState {
  __appNav: true;
  role: RoleCategory;
  /** Screen of a seller or merchandiser. */
  screen?: string;
  adminView?: ScreenId;
  selectedClientId?: string | null;
  /** On "FACTURA_COMPRA_VIEW" only. */
  selectedFacturaCompraId?: string | null;
  /** Screen with views of its own, and the view that the entry shows. */
  adminModule?: ScreenId;
  adminModuleView?: string;
  /** Views gone through inside the screen. */
  adminModuleHistory?: string[];
  /** Tab of the financial summary. */
  utilidadTab?: string;
}

type ModuleFields = Pick<AppNavState, 'adminModuleHistory' | 'utilidadTab'>;

export function isAppNavState(state: unknown): state is AppNavState {
  return typeof state === 'object' && state !== null && '__appNav' in state && !!state.__appNav;
}

/** The current history entry, when the client wrote it. */
export function readAppNavState(): AppNavState | null {
  return isAppNavState(history.state) ? history.state : null;
}

/** The current history entry, when it belongs to a home of this role. */
export function readOwnNavState(role: RoleCategory): AppNavState | null {
  const state = readAppNavState();
  return state?.role === role ? state : null;
}

export function pushNavState(state: AppNavState): void {
  history.pushState(state, document.title);
}

/** What else the entry holds stays. */
export function mergeIntoNavState(state: AppNavState): void {
  const current: unknown = history.state;
  const kept = typeof current === 'object' ? current : null;
  history.replaceState({ ...kept, ...state }, document.title);
}

/**
 * A history entry for a view inside a screen: a copy of the current entry with the screen's keys.
 * False, and no entry, when the current entry doesn't show that screen.
 */
export function pushModuleView(module: ScreenId, view: string, extra?: ModuleFields): boolean {
  const current = readAppNavState();
  if (current?.adminView !== module) return false;
  pushNavState({ ...current, ...extra, adminModule: module, adminModuleView: view });
  return true;
}
