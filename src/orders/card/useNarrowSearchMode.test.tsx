import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useNarrowSearchMode } from '@/orders/card/useNarrowSearchMode';

afterEach(cleanup);

function Card({ client, onFocusChange }: { client: string; onFocusChange: () => void }) {
  const mode = useNarrowSearchMode({
    isNarrow: true,
    isOrdenLocked: false,
    clientCode: client,
    onFocusChange,
  });
  return (
    <div data-testid="card" {...mode.pullHandlers}>
      <button type="button" onClick={() => mode.onSearchFocusChange(true)}>
        search
      </button>
      <output>{mode.focused ? 'searching' : 'normal'}</output>
    </div>
  );
}

function start() {
  const tell = vi.fn();
  const { rerender } = render(<Card client="C-1" onFocusChange={tell} />);
  act(() => screen.getByRole('button').click());
  const state = () => [screen.getByRole('status').textContent, tell.mock.lastCall];
  return {
    tell,
    state,
    show: (client: string) => rerender(<Card client={client} onFocusChange={tell} />),
  };
}

function pull(x: number, y: number, from: Element = screen.getByTestId('card')) {
  const at = (clientX: number, clientY: number) => ({
    touches: [{ clientX, clientY }],
    changedTouches: [{ clientX, clientY }],
  });
  fireEvent.touchStart(from, at(100, 100));
  fireEvent.touchMove(from, at(100 + x, 100 + y));
  fireEvent.touchEnd(from, at(100 + x, 100 + y));
}

test.each([
  ['69 px down', 0, 69, ['searching', [true, 0]]],
  ['70 px down', 0, 70, ['normal', [false, 1]]],
  ['sideways', 50, 40, ['searching', [true, 0]]],
  ['far, but more aside than down', 90, 75, ['searching', [true, 0]]],
])('a pull of the card: %s', (_, x, y, expected) => {
  const { state } = start();
  expect(state()).toEqual(['searching', [true, 0]]);
  pull(x, y);
  expect(state()).toEqual(expected);
});

test('what is pressed is not pulled, and another client ends the search', () => {
  const { state, show, tell } = start();
  pull(0, 200, screen.getByRole('button'));
  expect(state()).toEqual(['searching', [true, 0]]);
  tell.mockClear();
  show('C-2');
  expect(state()).toEqual(['normal', [false, 1]]);
});
