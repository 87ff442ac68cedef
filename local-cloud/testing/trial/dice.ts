/** Chances that are the same each time for the same seed. */
export interface Dice {
  /** A whole number from 0 to `most`. */
  upTo(most: number): number;
  oneOf<T>(choices: readonly T[]): T;
  maybeOneOf<T>(choices: readonly T[]): T | undefined;
}

export function throwDice(seed: number): Dice {
  let state = seed;
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const upTo = (most: number) => Math.floor(next() * (Math.max(0, most) + 1));
  const maybeOneOf = <T>(choices: readonly T[]) => choices[upTo(choices.length - 1)];
  return { upTo, maybeOneOf, oneOf: (choices) => maybeOneOf(choices) as (typeof choices)[number] };
}
