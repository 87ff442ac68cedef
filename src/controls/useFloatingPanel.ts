import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { PanelPlace, PanelSituation } from './panelPlacement';
import { useOwnEscape } from './useOwnEscape';

export interface FloatingPanelOptions {
  open: boolean;
  place(situation: PanelSituation): PanelPlace;
  /** Closes the panel: called for a press outside the button and the panel, and for Escape. */
  onPressOutside(): void;
  pressEvent?: 'pointerdown' | 'mousedown';
  /** For content that takes its size after the first frame. */
  placeAgain?: boolean;
}

export interface FloatingPanel<Anchor extends HTMLElement = HTMLButtonElement> {
  buttonRef: RefObject<Anchor | null>;
  panelRef: RefObject<HTMLDivElement | null>;
}

/** The button that each open panel belongs to: a panel opened from another one counts as its inside. */
const openers = new WeakMap<Element, Element>();
const PANEL = '[data-floating-panel]';

function isInside(target: EventTarget | null, panel: Element): boolean {
  let place = target instanceof Element ? target : null;
  while (place) {
    if (panel.contains(place)) return true;
    const owner: Element | null = place.closest(PANEL);
    place = (owner && openers.get(owner)) ?? null;
  }
  return false;
}

const CHOSEN =
  '[aria-selected="true"] button:enabled, button[aria-selected="true"], button[aria-pressed="true"]';

/** To what is chosen, unless a field inside has asked for the focus. */
function takeFocus(panel: HTMLElement): void {
  if (panel.contains(document.activeElement)) return;
  const target =
    panel.querySelector<HTMLElement>(CHOSEN) ??
    panel.querySelector<HTMLElement>('button:enabled') ??
    panel;
  target.focus({ preventScroll: true });
  // A long list opens at what is chosen, not at its top.
  panel.scrollTop = target.offsetTop - panel.clientHeight / 2;
}

/**
 * Keeps a panel at the end of the page beside its button, tells of presses elsewhere, and lends it the focus while it is
 * open. The panel is a fixed element with `data-floating-panel`, there only while `open`.
 */
export function useFloatingPanel<Anchor extends HTMLElement = HTMLButtonElement>(
  options: FloatingPanelOptions,
): FloatingPanel<Anchor> {
  const { open, pressEvent = 'pointerdown', placeAgain = false } = options;
  const buttonRef = useRef<Anchor>(null);
  const panelRef = useRef<HTMLDivElement>(null);

  const placePanel = useEffectEvent(() => {
    const button = buttonRef.current;
    const panel = panelRef.current;
    if (!button || !panel) return;
    const { left, top } = options.place({
      button: button.getBoundingClientRect(),
      panel: { width: panel.offsetWidth, height: panel.offsetHeight },
      viewport: { width: window.innerWidth, height: window.innerHeight },
    });
    panel.style.left = `${left}px`;
    panel.style.top = `${top}px`;
  });

  const pressed = useEffectEvent((event: Event) => {
    const button = buttonRef.current;
    const panel = panelRef.current;
    if (!panel || isInside(event.target, panel)) return;
    if (event.target instanceof Node && button?.contains(event.target)) return;
    options.onPressOutside();
  });

  useOwnEscape(open, options.onPressOutside);
  useLayoutEffect(() => {
    const button = buttonRef.current;
    const panel = panelRef.current;
    if (!open || !panel) return;
    takeFocus(panel);
    return () => {
      const last = document.activeElement;
      if (last === document.body || panel.contains(last)) button?.focus({ preventScroll: true });
    };
  }, [open]);

  useLayoutEffect(() => {
    if (!open) return;
    if (buttonRef.current && panelRef.current) openers.set(panelRef.current, buttonRef.current);
    placePanel();
    const follow = () => placePanel();
    const frame = placeAgain ? requestAnimationFrame(follow) : 0;
    const timer = placeAgain ? setTimeout(follow, 40) : undefined;
    window.addEventListener('resize', follow);
    window.addEventListener('scroll', follow, { capture: true, passive: true });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      window.removeEventListener('resize', follow);
      window.removeEventListener('scroll', follow, { capture: true });
    };
  }, [open, placeAgain]);

  useEffect(() => {
    if (!open) return;
    const listener = (event: Event) => pressed(event);
    document.addEventListener(pressEvent, listener, true);
    return () => document.removeEventListener(pressEvent, listener, true);
  }, [open, pressEvent]);

  return { buttonRef, panelRef };
}
