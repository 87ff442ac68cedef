// Work on long lists in slices, so that input and rendering go on in between.

const SLICE = 200;
const SORT_RUN = 256;
/** Milliseconds of work between two pauses; a key waits for one slice at most. */
const SLICE_TIME = 4;

export async function yieldToUi(): Promise<void> {
  // Browsers without prioritised tasks have no scheduler.
  const { scheduler }: { scheduler?: Partial<Scheduler> } = globalThis;
  if (scheduler?.yield) await scheduler.yield();
  else await new Promise<void>((resolve) => setTimeout(resolve, 0));
}

/**
 * Goes on behind all that waits by now, where `yieldToUi` lets only input and frames pass. For work that a screen can
 * do without for a moment: what React has to draw and what the cloud has sent come first.
 */
export async function waitInLine(): Promise<void> {
  const { scheduler }: { scheduler?: Partial<Scheduler> } = globalThis;
  await (scheduler?.postTask ? scheduler.postTask(() => {}) : yieldToUi());
}

/** Yields after every 200 items when `every` isn't given. */
export async function mapWithYields<T, R>(
  items: readonly T[],
  fn: (item: T, index: number) => R,
  every = SLICE,
): Promise<R[]> {
  const results: R[] = [];
  for (const [index, item] of items.entries()) {
    if (index > 0 && index % every === 0) await yieldToUi();
    results.push(fn(item, index));
  }
  return results;
}

/** The function gets consecutive slices of 200 items when `size` isn't given. */
export async function mapChunksWithYields<T, R>(
  items: readonly T[],
  fn: (slice: T[]) => R[],
  size = SLICE,
): Promise<R[]> {
  const results: R[] = [];
  for (let start = 0; start < items.length; start += size) {
    if (start > 0) await yieldToUi();
    for (const result of fn(items.slice(start, start + size))) results.push(result);
  }
  return results;
}

/** Slices are as long as the device manages in a few milliseconds. Rejects once `signal` has aborted. */
export async function forEachInSlices<T>(
  items: readonly T[],
  visit: (item: T) => void,
  signal: AbortSignal,
): Promise<void> {
  for (let place = 0; place < items.length; ) {
    // Also before the first slice: the task that asks has just drawn a screen.
    await waitInLine();
    signal.throwIfAborted();
    const deadline = performance.now() + SLICE_TIME;
    do {
      for (const item of items.slice(place, place + SLICE)) visit(item);
      place += SLICE;
    } while (place < items.length && performance.now() < deadline);
  }
}

export async function filterInSlices<T>(
  items: readonly T[],
  keep: (item: T) => boolean,
  signal: AbortSignal,
): Promise<T[]> {
  const kept: T[] = [];
  await forEachInSlices(items, (item) => keep(item) && kept.push(item), signal);
  return kept;
}

interface Keyed<T> {
  item: T;
  key: number;
}

const newestFirst = (a: Keyed<unknown>, b: Keyed<unknown>) => b.key - a.key;

/** Equal keys: those of `left` come first. */
function mergeRuns<T>(left: Keyed<T>[], right: Keyed<T>[]): Keyed<T>[] {
  const merged: Keyed<T>[] = [];
  let next = 0;
  for (const entry of left) {
    for (let other = right[next]; other && other.key > entry.key; other = right[next]) {
      merged.push(other);
      next += 1;
    }
    merged.push(entry);
  }
  for (; next < right.length; next += 1) merged.push(right[next] as Keyed<T>);
  return merged;
}

/** A new list, highest key first; equal keys keep their order. */
export async function sortByTimeDescChunked<T>(
  items: readonly T[],
  orderKey: (item: T) => number,
): Promise<T[]> {
  const keyed = await mapWithYields(items, (item) => ({ item, key: orderKey(item) }));
  let runs: Keyed<T>[][] = [];
  for (let start = 0; start < keyed.length; start += SORT_RUN) {
    if (start > 0) await yieldToUi();
    runs.push(keyed.slice(start, start + SORT_RUN).sort(newestFirst));
  }
  while (runs.length > 1) {
    const longerRuns: Keyed<T>[][] = [];
    for (let pair = 0; pair < runs.length; pair += 2) {
      const [left = [], right] = runs.slice(pair, pair + 2);
      longerRuns.push(right ? mergeRuns(left, right) : left);
      if (right) await yieldToUi();
    }
    runs = longerRuns;
  }
  return mapWithYields(runs[0] ?? [], ({ item }) => item);
}
