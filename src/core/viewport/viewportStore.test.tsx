/*
 * Checks the window size store through its hooks, with fake timers so that a test decides when the
 * next animation frame comes. The store's size lives in its module and is carried from one test to
 * the next.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useIsMobile, useViewportSize } from '@/core/viewport/viewportStore';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/** What a browser reports while a window is dragged: many events between two frames. */
function resizeTo(width: number) {
  window.innerWidth = width;
  for (const event of ['resize', 'resize', 'orientationchange']) {
    window.dispatchEvent(new Event(event));
  }
  // The events only ask for a frame; the size is measured when that frame runs, inside `act`
  // because it may render.
  act(() => vi.advanceTimersToNextFrame());
}

test.each([
  [767, undefined, true],
  [768, undefined, false],
  [1000, 1024, true],
])('%s px with the breakpoint %s: %s', (width, breakpoint, expected) => {
  const { result } = renderHook(() => useIsMobile(breakpoint));
  resizeTo(width);
  expect(result.current).toBe(expected);
});

test('renders once for a burst of events, not at all without a change, and again after a pause', () => {
  const renders = vi.fn(useViewportSize);
  const first = renderHook(renders);
  resizeTo(500);
  const before = first.result.current;
  expect(before.width).toBe(500);
  renders.mockClear();
  resizeTo(500);
  expect(renders).not.toHaveBeenCalled();
  resizeTo(600);
  expect(renders).toHaveBeenCalledTimes(1);

  first.unmount();
  // Nobody listens now, so these events are missed. The next subscriber finds 700 through the
  // check requested on subscribing.
  resizeTo(700);
  const second = renderHook(useViewportSize);
  act(() => vi.advanceTimersToNextFrame());
  expect(second.result.current.width).toBe(700);
});
