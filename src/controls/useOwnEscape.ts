import { useEffect, useEffectEvent } from 'react';

/** While a panel is open, Escape closes it and nothing else: a dialog around it stays. */
export function useOwnEscape(open: boolean, close: () => void): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    close();
  });

  useEffect(() => {
    if (!open) return;
    const listener = (event: KeyboardEvent) => handleKey(event);
    window.addEventListener('keydown', listener, true);
    return () => window.removeEventListener('keydown', listener, true);
  }, [open]);
}
