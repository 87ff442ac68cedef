import { startTransition, useEffect, useState } from 'react';
import { whenIdle } from '@/core/time/whenIdle';

/** Milliseconds after which the typing seems to be over. */
const TYPING_PAUSE = 250;
/** Milliseconds that a step waits at most for an idle moment. */
const LONGEST_WAIT = 100;

/**
 * The rows to draw of what a search has found. For another `search` those are the first `inView`, which fill the
 * screen; the others follow as many at a time once the typing is over, so that no key waits for a whole page of cards.
 * `search` is the one that `rows` stand for, not the one in the field. With `opensInSteps` the screen also opens so; not
 * for a list that comes back to where it was scrolled to.
 */
export function useRowsInSteps<T>(
  rows: readonly T[],
  search: string,
  inView: number,
  opensInSteps = false,
): readonly T[] {
  const [drawn, setDrawn] = useState({
    search,
    count: opensInSteps ? inView : Number.POSITIVE_INFINITY,
  });
  if (drawn.search !== search) setDrawn({ search, count: inView });

  const total = rows.length;
  useEffect(() => {
    if (drawn.count === Number.POSITIVE_INFINITY || total === 0) return;
    const next = drawn.count + inView;
    const count = next < total ? next : Number.POSITIVE_INFINITY;
    const step = () =>
      startTransition(() => setDrawn((now) => (now === drawn ? { ...drawn, count } : now)));
    if (drawn.count > inView) return whenIdle(step, LONGEST_WAIT);
    const timer = setTimeout(step, TYPING_PAUSE);
    return () => clearTimeout(timer);
  }, [drawn, inView, total]);

  return drawn.count < total ? rows.slice(0, drawn.count) : rows;
}
