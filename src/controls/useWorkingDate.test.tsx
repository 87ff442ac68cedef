import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useWorkingDate } from '@/controls/useWorkingDate';

afterEach(() => vi.useRealTimers());

test('an application left open overnight works on the new day once somebody looks at it', () => {
  vi.useFakeTimers({ now: new Date(2026, 5, 10, 23, 50) });
  const { result } = renderHook(useWorkingDate);
  vi.setSystemTime(new Date(2026, 5, 11, 6, 30));
  expect(result.current).toBe('2026-06-10');
  act(() => void document.dispatchEvent(new Event('visibilitychange')));
  expect(result.current).toBe('2026-06-11');
});
