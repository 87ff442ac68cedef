import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useSlicedResult } from '@/controls/useSlicedResult';

function aSearch() {
  let finish = (_found: string) => {};
  const result = new Promise<string>((resolve) => {
    finish = resolve;
  });
  return { work: () => result, finish: (found: string) => act(async () => finish(found)) };
}

test('the last result stays while the next is worked out, and a slow older one never replaces it', async () => {
  const [first, slow, last] = [aSearch(), aSearch(), aSearch()] as const;
  const { result, rerender } = renderHook(useSlicedResult<string>, { initialProps: first.work });
  expect(result.current).toBeNull();
  await first.finish('t');
  rerender(slow.work);
  rerender(last.work);
  expect(result.current).toBe('t');
  await last.finish('tie');
  await slow.finish('ti');
  expect(result.current).toBe('tie');
});
