import { type SyntheticEvent, useRef } from 'react';

const GUARD_MS = 260;

/** Makes click handlers that ignore a tap less than 260 ms after the last accepted one. */
export function useTapGuard(): (action: () => void) => (event: SyntheticEvent) => void {
  const lastTap = useRef(Number.NEGATIVE_INFINITY);
  return (action) => (event) => {
    event.stopPropagation();
    if (event.timeStamp - lastTap.current < GUARD_MS) return;
    lastTap.current = event.timeStamp;
    action();
  };
}
