import type { KeyboardEvent } from 'react';

/** Where a key takes the focus, from a place among the options. */
const MOVES: Readonly<Record<string, (place: number) => number>> = {
  ArrowDown: (place) => place + 1,
  ArrowUp: (place) => Math.max(0, place - 1),
  Home: () => 0,
  End: () => -1,
};

/** For the `onKeyDown` of a list whose options are buttons. */
export function moveAmongOptions(event: KeyboardEvent<HTMLElement>): void {
  const move = MOVES[event.key];
  if (!move) return;
  event.preventDefault();
  const options = [...event.currentTarget.querySelectorAll('button')];
  options.at(move(options.findIndex((option) => option.matches(':focus'))))?.focus();
}
