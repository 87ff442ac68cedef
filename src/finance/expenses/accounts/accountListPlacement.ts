import type { PanelPlace, PanelSituation } from '@/controls/panelPlacement';

/** CSS pixels. Of a list above its button, `top` is where it ends. */
export interface AccountListPlace extends PanelPlace {
  width: number;
  maxHeight: number;
  isAbove: boolean;
}

const EDGE = 8;
const GAP = 6;
const ENOUGH_BELOW = 190;
const HEIGHT = { least: 150, most: 340 };

export function placeAccountList({ button, viewport }: PanelSituation): AccountListPlace {
  const width = Math.min(button.right - button.left, viewport.width - 2 * EDGE);
  const below = viewport.height - button.bottom - GAP - EDGE;
  const above = button.top - GAP - EDGE;
  const isAbove = below < ENOUGH_BELOW && below < above;
  return {
    left: Math.max(EDGE, Math.min(button.left, viewport.width - width - EDGE)),
    top: isAbove ? button.top - GAP : button.bottom + GAP,
    width,
    maxHeight: Math.max(HEIGHT.least, Math.min(isAbove ? above : below, HEIGHT.most)),
    isAbove,
  };
}
