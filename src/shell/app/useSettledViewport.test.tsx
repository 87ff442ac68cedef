/*
 * Mounts a small home with a text field and moves it down by hand, to see whether the hook brings
 * it back. Fake timers play through the delays of the late resets.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useSettledViewport } from '@/shell/app/useSettledViewport';

function Home() {
  useSettledViewport('u-1');
  return (
    <div className="view-container">
      <input aria-label="Buscar" />
    </div>
  );
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('scrollTo', vi.fn());
});
// Unmounting comes first, while the fake timers are in place, so that the hook's cleanup clears
// its timers with the same functions that set them.
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const wait = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds));

/** Where the home stands after something has moved it down and a second has passed. */
function placeAfterMove() {
  // The field's parent is the `view-container` element, the one that scrolls.
  const home = screen.getByLabelText('Buscar').parentElement as HTMLElement;
  home.scrollTop = 300;
  wait(1000);
  return home.scrollTop;
}

// The move happens at 200 ms, after the resets at 80 and 180; those at 320, 520, 800 and 1200
// still follow within the second.
test('a home that nobody uses yet comes back to its top', () => {
  render(<Home />);
  wait(200);
  expect(placeAfterMove()).toBe(0);
});

test.each([
  ['types', () => screen.getByLabelText('Buscar').focus()],
  ['touches it', () => fireEvent.pointerDown(screen.getByLabelText('Buscar'))],
  ['scrolls', () => fireEvent.wheel(screen.getByLabelText('Buscar'))],
])('it stays where it is, with its focus, for somebody who %s', (_, use) => {
  render(<Home />);
  wait(200);
  use();
  const focused = document.activeElement;
  expect(placeAfterMove()).toBe(300);
  expect(document.activeElement).toBe(focused);
});
