/** How many records at the head of a sorted list pass the test, found by halving: the place of the first that doesn't. */
export function countLeading<T>(list: readonly T[], isAhead: (record: T) => boolean): number {
  let [low, high] = [0, list.length];
  while (low < high) {
    const middle = (low + high) >>> 1;
    const record = list[middle];
    if (record !== undefined && isAhead(record)) low = middle + 1;
    else high = middle;
  }
  return low;
}
