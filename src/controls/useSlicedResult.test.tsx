/*
 * Gives the hook work whose promises the test settles by hand, so that a newer search can finish
 * before an older one.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useSlicedResult } from '@/controls/useSlicedResult';

function aSearch() {
  let finish = (_found: string) => {};
  const result = new Promise<string>((resolve) => {
    finish = resolve;
  });
  const work = vi.fn(() => result);
  return {
    work,
    // The hook begins work only at an idle moment, and a rerender before that calls it off, so its
    // function would never run.
    begun: () => waitFor(() => expect(work).toHaveBeenCalled()),
    finish: (found: string) => act(async () => finish(found)),
  };
}

test('the last result stays while the next is worked out, and a slow older one never replaces it', async () => {
  const [first, slow, last] = [aSearch(), aSearch(), aSearch()] as const;
  const { result, rerender } = renderHook(useSlicedResult<string>, { initialProps: first.work });
  expect(result.current).toBeNull();
  await first.begun();
  await first.finish('t');
  rerender(slow.work);
  await slow.begun();
  rerender(last.work);
  await last.begun();
  expect(result.current).toBe('t');
  await last.finish('tie');
  // Its signal was aborted when `last.work` took its place, so this late text is dropped.
  await slow.finish('ti');
  expect(result.current).toBe('tie');
});
