import { renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useEdgeSwipeBack } from '@/shell/navigation/useEdgeSwipeBack';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  document.body.replaceChildren();
});

interface Swipe {
  from?: number;
  right: number;
  down?: number;
  duration: number;
  on?: string;
}

function goesBack({ from = 30, right, down = 0, duration, on = '<p></p>' }: Swipe): boolean {
  vi.useFakeTimers();
  vi.stubGlobal('innerWidth', 400);
  document.body.innerHTML = on;
  const requestGestureBack = vi.fn(() => true);
  const { unmount } = renderHook(() =>
    useEdgeSwipeBack({
      contenedor: { current: document.body },
      esMovil: true,
      rolSesion: 'admin',
      adminActivo: true,
      mapaAbierto: false,
      adminPuedeRetroceder: true,
      campoPuedeRetroceder: false,
      bloqueoGesto: { current: false },
      requestGestureBack,
    }),
  );
  const touch = (type: string, x: number, y: number) => {
    const event = new Event(type, { bubbles: true, cancelable: true });
    const touches = type === 'touchend' ? [] : [{ clientX: x, clientY: y }];
    document.body.querySelector('p, span')?.dispatchEvent(Object.assign(event, { touches }));
  };
  touch('touchstart', from, 200);
  touch('touchmove', from + right / 2, 200 + down / 2);
  touch('touchmove', from + right, 200 + down);
  vi.advanceTimersByTime(duration);
  touch('touchend', 0, 0);
  unmount();
  return requestGestureBack.mock.calls.length > 0;
}

test.each<[string, Swipe, boolean]>([
  ['far enough', { right: 60, down: 10, duration: 300 }, true],
  ['short and fast', { right: 40, duration: 100 }, true],
  ['short and slow', { right: 40, duration: 200 }, false],
  ['from the middle of the page', { from: 70, right: 100, duration: 200 }, false],
  ['mostly down', { right: 60, down: 90, duration: 200 }, false],
  ['held too long', { right: 100, duration: 1100 }, false],
  ['on a button', { right: 60, duration: 200, on: '<button><span></span></button>' }, false],
  [
    'on what is dragged sideways itself',
    { right: 60, duration: 200, on: '<div data-no-edge-back="true"><p></p></div>' },
    false,
  ],
])('a swipe %s', (_, swipe, expected) => {
  expect(goesBack(swipe)).toBe(expected);
});
