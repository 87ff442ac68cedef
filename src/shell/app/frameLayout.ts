import type { RoleCategory } from '@/core/users/roleCategories';

export interface FrameState {
  /** Null without a session. */
  category: RoleCategory | null;
  isMobile: boolean;
  /** Screen of the administrative dashboard. */
  adminView: string;
  merchandiserScreen: string;
}

/** Whether the App's header stands above the home; some homes draw their own. */
export function isHeaderShown(state: FrameState): boolean {
  const { category, isMobile, adminView, merchandiserScreen } = state;
  if (category === null) return false;
  if (category === 'admin') return isMobile || adminView !== 'DASHBOARD';
  if (category === 'mercaderista') return merchandiserScreen === 'DASHBOARD';
  return category !== 'vendedor';
}

/** Whether the home scrolls inside a layer that fills the phone below the header. */
export function isFixedLanding(state: FrameState): boolean {
  const { category, isMobile, adminView } = state;
  if (!isMobile || !isHeaderShown(state)) return false;
  if (category === 'admin') return adminView === 'DASHBOARD';
  if (category === 'mercaderista') return state.merchandiserScreen === 'DASHBOARD';
  return category === 'entregador' || category === 'supervisor';
}

/** How far below the window's top the home begins; a phone's header grows with its status bar. */
export function topbarHeight(state: FrameState, measured: number): string {
  if (!isHeaderShown(state)) return '0px';
  if (!state.isMobile) return '60px';
  const standard = 'calc(56px + env(safe-area-inset-top))';
  return measured ? `max(${measured}px, ${standard})` : standard;
}
