import type { ScreenId } from '@/controls/navigation/screenIds';

/** Window event sent when the side menu's entry of the open screen is chosen again: the screen shows its first view. */
export const ADMIN_MODULE_HOME = 'admin:module-home';

export interface AdminModuleHomeDetail {
  view: ScreenId;
}
