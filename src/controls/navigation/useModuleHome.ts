import { useEffect, useEffectEvent } from 'react';
import { ADMIN_MODULE_HOME, type AdminModuleHomeDetail } from '@/controls/navigation/adminEvents';
import type { ScreenId } from '@/controls/navigation/screenIds';

/**
 * Calls `goHome` when the side menu's entry of this screen is chosen while it is open. For screens with views of their
 * own.
 */
export function useModuleHome(view: ScreenId, goHome: () => void): void {
  const onModuleHome = useEffectEvent((event: Event) => {
    const { detail } = event as CustomEvent<AdminModuleHomeDetail | undefined>;
    if (detail?.view === view) goHome();
  });
  useEffect(() => {
    window.addEventListener(ADMIN_MODULE_HOME, onModuleHome);
    return () => window.removeEventListener(ADMIN_MODULE_HOME, onModuleHome);
  }, []);
}
