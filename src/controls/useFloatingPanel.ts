import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { PanelPlace, PanelSituation } from './panelPlacement';

export interface FloatingPanelOptions {
  open: boolean;
  place(situation: PanelSituation): PanelPlace;
  /** Called for a press outside the button and the panel. */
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

/**
 * Keeps a panel at the end of the page beside its button, and tells of presses elsewhere. The panel is a fixed
 * element with `data-floating-panel`, there only while `open`.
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
