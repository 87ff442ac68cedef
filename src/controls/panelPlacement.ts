/** Where a floating panel goes; all figures in CSS pixels of the viewport. */
export interface PanelSituation {
  button: { left: number; right: number; top: number; bottom: number };
  panel: { width: number; height: number };
  viewport: { width: number; height: number };
}

export interface PanelPlace {
  left: number;
  top: number;
}

export type PanelAlign = 'auto' | 'left' | 'right';

/** Between the panel and the edges of the viewport, and between the panel and its button. */
const GAP = 8;
const NARROW_UP_TO = 768;

/** Below the button, or above it where only that fits. */
function besideButton({ button, panel, viewport }: PanelSituation): number {
  const below = button.bottom + GAP;
  const above = button.top - GAP - panel.height;
  return below + panel.height > viewport.height - GAP && above > GAP ? above : below;
}

function insideWidth(left: number, { panel, viewport }: PanelSituation): number {
  return Math.max(GAP, Math.min(left, viewport.width - panel.width - GAP));
}

function centred(situation: PanelSituation): number {
  return insideWidth(Math.round((situation.viewport.width - situation.panel.width) / 2), situation);
}

/** A list below its button, left edges in line. */
export function placeList(situation: PanelSituation): PanelPlace {
  return { top: besideButton(situation), left: insideWidth(situation.button.left, situation) };
}

export function placeCalendar(situation: PanelSituation, align: PanelAlign): PanelPlace {
  const { button, panel, viewport } = situation;
  const top = besideButton(situation);
  if (viewport.width <= NARROW_UP_TO) return { top, left: centred(situation) };

  const rightmost = Math.max(GAP, viewport.width - panel.width - GAP);
  const fits = (left: number) => left >= GAP && left <= rightmost;
  const byLeft = button.left;
  const byRight = button.right - panel.width;
  const prefersRight = fits(byRight) && (!fits(byLeft) || button.left >= viewport.width / 2);
  const takesRight = align === 'right' || (align === 'auto' && prefersRight);
  return { top, left: insideWidth(takesRight ? byRight : byLeft, situation) };
}

/** Like a list on a desk; in the middle of a phone. */
export function placeRangeCalendar(situation: PanelSituation): PanelPlace {
  const { panel, viewport } = situation;
  if (viewport.width > NARROW_UP_TO) return placeList(situation);
  return {
    top: Math.max(12, Math.round((viewport.height - panel.height) / 2)),
    left: centred(situation),
  };
}
