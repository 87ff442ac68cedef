import { afterEach, expect, test, vi } from 'vitest';
import { createIdleSaves } from '@/core/history/idleSaves';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('steady changes put a save off for twenty seconds at most, and hiding the page not at all', async () => {
  vi.useFakeTimers();
  const save = vi.fn(async () => {});
  const saves = createIdleSaves(save, () => 10_000);
  for (let change = 0; change < 3; change++) {
    saves.request();
    await vi.advanceTimersByTimeAsync(7000);
  }
  expect(save).toHaveBeenCalledTimes(1);

  saves.request();
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.advanceTimersByTimeAsync(0);
  expect(save).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(save).toHaveBeenCalledTimes(2);
  saves.end();
});
