import { startTransition, useEffect, useState } from 'react';
import { whenIdle } from '@/core/time/whenIdle';

/** Milliseconds that the work waits at most for the frame that shows its cause: slices would push that frame back. */
const FRAME_FIRST = 50;

/**
 * The result of long work, such as a search over all orders, done outside the drawing so that no key waits for it.
 * Null at first; later the last result stays until the next one is there.
 *
 * The work begins again whenever `work` is another function, which the compiler makes it when a value in it changes.
 * `signal` tells that its result is no longer wanted.
 */
export function useSlicedResult<T>(work: (signal: AbortSignal) => Promise<T>): T | null {
  const [result, setResult] = useState<T | null>(null);
  useEffect(() => {
    const outdated = new AbortController();
    const begin = () =>
      work(outdated.signal).then(
        (next) => {
          if (!outdated.signal.aborted) startTransition(() => setResult(next));
        },
        (error) => {
          if (outdated.signal.aborted) return;
          // To the screen's error card, as if the drawing had failed.
          setResult(() => {
            throw error;
          });
        },
      );
    const callOff = whenIdle(begin, FRAME_FIRST);
    return () => {
      callOff();
      outdated.abort();
    };
  }, [work]);
  return result;
}
