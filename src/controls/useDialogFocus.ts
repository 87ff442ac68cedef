import { type RefObject, useLayoutEffect, useRef, useState } from 'react';

const CONTROLS = 'a[href], button, input, select, textarea, summary, [tabindex]';

const tabStopsOf = (panel: HTMLElement) =>
  [...panel.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) =>
      control.tabIndex >= 0 &&
      !control.matches(':disabled') &&
      control.checkVisibility?.() !== false,
  );

/** Calendars, alerts and further dialogs are added at the end of the page, and see to the focus themselves. */
const liesOver = (panel: Element, element: Element | null) =>
  element !== null && panel.compareDocumentPosition(element) === Node.DOCUMENT_POSITION_FOLLOWING;

function keepTabInside(panel: HTMLElement, event: KeyboardEvent): void {
  const focused = document.activeElement;
  if (event.key !== 'Tab' || liesOver(panel, focused)) return;
  const stops = tabStopsOf(panel);
  if (event.shiftKey) stops.reverse();
  const leaves = !panel.contains(focused) || focused === panel || focused === stops.at(-1);
  if (!leaves) return;
  event.preventDefault();
  (stops[0] ?? panel).focus();
}

/**
 * Takes the focus into a dialog while it is mounted, keeps it there and gives it back. The panel needs
 * `tabIndex={-1}`: it takes the focus itself unless a field inside does, so no phone opens its keyboard unasked.
 */
export function useDialogFocus<Panel extends HTMLElement>(): RefObject<Panel | null> {
  const panelRef = useRef<Panel>(null);
  const [opener] = useState(() => document.activeElement);

  useLayoutEffect(() => {
    const panel = panelRef.current;
    if (!panel) return;
    const focused = document.activeElement;
    if (!panel.contains(focused) && !focused?.closest('[role="alertdialog"]')) {
      panel.focus({ preventScroll: true });
    }
    const handleKey = (event: KeyboardEvent) => keepTabInside(panel, event);
    document.addEventListener('keydown', handleKey);
    return () => {
      document.removeEventListener('keydown', handleKey);
      const last = document.activeElement;
      const isFree = last === document.body || panel.contains(last);
      if (isFree && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
    };
  }, [opener]);

  return panelRef;
}
