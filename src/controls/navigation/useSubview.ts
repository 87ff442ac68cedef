import { useEffect, useState } from 'react';
import { isRecord } from '@/core/documents/fieldKinds';

/** Whether the history entry is that of a view inside a screen. */
export const isAtSubview = (marker: string, view: string): boolean =>
  isRecord(history.state) && history.state[marker] === view;

/** Gives the view a history entry: a copy of the screen's with the marker. */
export function enterSubview(marker: string, view: string): void {
  if (!isAtSubview(marker, view)) {
    history.pushState({ ...history.state, [marker]: view }, document.title);
  }
  window.scrollTo(0, 0);
}

/** What a view inside a screen shows; going back closes the view and leaves the screen open. */
export function useSubview<Shown>(marker: string, view: string) {
  const [shown, setShown] = useState<Shown | null>(null);
  useEffect(() => {
    const follow = () => {
      if (!isAtSubview(marker, view)) setShown(null);
    };
    window.addEventListener('popstate', follow);
    return () => window.removeEventListener('popstate', follow);
  }, [marker, view]);

  return {
    shown,
    open(next: Shown) {
      enterSubview(marker, view);
      setShown(next);
    },
    close: () => (isAtSubview(marker, view) ? history.back() : setShown(null)),
  };
}
