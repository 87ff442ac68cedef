import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** Sums by key. A map keeps the order in which its keys were met, and that order decides every tie here. */
export type Tally = Map<string, number>;

export function addTo(tally: Tally, key: string, amount = 1): void {
  tally.set(key, (tally.get(key) ?? 0) + amount);
}

/** The entry under the key, made when the key is first met. */
export function entryOf<V>(entries: Map<string, V>, key: string, create: () => NoInfer<V>): V {
  let entry = entries.get(key);
  if (entry === undefined) {
    entry = create();
    entries.set(key, entry);
  }
  return entry;
}

export function* tallySliced<T>(
  records: Iterable<T>,
  keyOf: (record: T) => string,
  amountOf: (record: T) => number,
): Sliced<Tally> {
  const tally: Tally = new Map();
  yield* forEachSliced(records, (record) => addTo(tally, keyOf(record), amountOf(record)));
  return tally;
}

export function* groupSliced<T>(
  records: Iterable<T>,
  keyOf: (record: T) => string,
): Sliced<Map<string, T[]>> {
  const groups = new Map<string, T[]>();
  yield* forEachSliced(records, (record) => entryOf(groups, keyOf(record), () => []).push(record));
  return groups;
}

/** The item with the highest figure. */
export function highestBy<T>(items: Iterable<T>, figureOf: (item: T) => number): T | undefined {
  let best: T | undefined;
  let highest = Number.NEGATIVE_INFINITY;
  for (const item of items) {
    const figure = figureOf(item);
    if (figure > highest) {
      best = item;
      highest = figure;
    }
  }
  return best;
}

export function highestKey(tally: ReadonlyMap<string, number>): string | undefined {
  return highestBy(tally, ([, sum]) => sum)?.[0];
}

/** Keys with their sums, the largest first. */
export function ranked(tally: ReadonlyMap<string, number>): [key: string, sum: number][] {
  return [...tally].sort(([, a], [, b]) => b - a);
}

/** The entries in the order of their keys' texts, which for days and months is that of time. */
export function inKeyOrder<V>(entries: ReadonlyMap<string, V>): [key: string, entry: V][] {
  return [...entries].sort(([a], [b]) => (a < b ? -1 : 1));
}
