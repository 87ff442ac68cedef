/*
 * Runs the working day on a fake clock that starts ten minutes before midnight, on 30 June 2026
 * (months count from 0). Timers, touches and a page shown again then decide when the hooks turn to
 * 1 July.
 */
import { act, cleanup, fireEvent, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useWorkingDate, useWorkingMoment } from '@/controls/useWorkingDate';

const MINUTE = 60_000;

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 5, 30, 23, 50) }));
afterEach(() => {
  // Unmounting comes first, while the fake clock still holds the interval that the last follower
  // clears. With no follower left, the next test reads its day anew.
  cleanup();
  vi.useRealTimers();
});

const pass = (minutes: number) => act(() => vi.advanceTimersByTime(minutes * MINUTE));

test('a page that nobody touches turns to the new day at midnight', () => {
  const { result } = renderHook(() => [useWorkingDate(), useWorkingMoment().getDate()]);
  pass(9);
  expect(result.current).toEqual(['2026-06-30', 30]);
  pass(2);
  expect(result.current).toEqual(['2026-07-01', 1]);
});

test('the day stays under the hands of somebody who works past midnight, until they rest', () => {
  const { result } = renderHook(useWorkingDate);
  // Ends at 00:10 with the last key at 00:09. Each look of the timer finds a touch one minute old,
  // short of the two minutes of rest; the look at 00:11 is the first to find enough.
  for (let minute = 0; minute < 20; minute++) {
    fireEvent.keyDown(document.body);
    pass(1);
  }
  expect(result.current).toBe('2026-06-30');
  pass(2);
  expect(result.current).toBe('2026-07-01');
});

test.each([
  ['shown again', () => fireEvent(document, new Event('visibilitychange'))],
  ['touched after the machine slept', () => fireEvent.pointerMove(document.body)],
])('a page that is %s works on the new day at once', (_, wake) => {
  const { result } = renderHook(useWorkingDate);
  fireEvent.keyDown(document.body);
  // Moves the clock without firing the interval, so only `wake` can bring the new day.
  vi.setSystemTime(new Date(2026, 6, 1, 6, 30));
  expect(result.current).toBe('2026-06-30');
  wake();
  expect(result.current).toBe('2026-07-01');
});
