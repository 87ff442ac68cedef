import { waitInLine } from '@/core/lists/slicedWork';

/**
 * A computation that can be paused: a generator that yields every few hundred records.
 * Call one from another with `yield*`; run it with `runToEnd` or `runInSlices`.
 */
export type Sliced<T> = Generator<void, T, void>;

const RECORDS_PER_STEP = 250;
const SLICE_MS = 8;
const KEYS_PER_LIST = 32;

export function* forEachSliced<T>(
  records: Iterable<T>,
  visit: (record: T, position: number) => void,
): Sliced<void> {
  let position = 0;
  for (const record of records) {
    visit(record, position);
    position += 1;
    if (position % RECORDS_PER_STEP === 0) yield;
  }
}

export function* filterSliced<T>(records: Iterable<T>, keep: (record: T) => unknown): Sliced<T[]> {
  const kept: T[] = [];
  yield* forEachSliced(records, (record) => {
    if (keep(record)) kept.push(record);
  });
  return kept;
}

export function* mapSliced<T, R>(
  records: Iterable<T>,
  convert: (record: T, position: number) => R,
): Sliced<R[]> {
  const converted: R[] = [];
  yield* forEachSliced(records, (record, position) => {
    converted.push(convert(record, position));
  });
  return converted;
}

export function* sumSliced<T>(
  records: Iterable<T>,
  amountOf: (record: T) => number,
): Sliced<number> {
  let sum = 0;
  yield* forEachSliced(records, (record) => {
    sum += amountOf(record);
  });
  return sum;
}

export function countSliced<T>(
  records: Iterable<T>,
  counts: (record: T) => unknown,
): Sliced<number> {
  return sumSliced(records, (record) => (counts(record) ? 1 : 0));
}

/**
 * Work that is done once however many ask for it: whoever comes while it is half done carries it on.
 * After a failure the next one starts afresh.
 */
export function shareWork<T>(start: () => Sliced<T>): () => Sliced<T> {
  let running: Sliced<T> | undefined;
  let finished: { result: T } | undefined;
  return function* () {
    while (!finished) {
      const work = running ?? start();
      running = undefined;
      const step = work.next();
      if (step.done) finished = { result: step.value };
      else {
        running = work;
        yield;
      }
    }
    return finished.result;
  };
}

/**
 * `rememberForList` for sliced work: once for each list, forgotten with it. Further arguments (the bounds of a
 * period) are part of the key; a list keeps 32 results and drops the earliest.
 */
export function rememberSliced<L extends object, K extends (string | undefined)[], R>(
  derive: (list: L, ...key: K) => Sliced<R>,
): (list: L, ...key: K) => Sliced<R> {
  const remembered = new WeakMap<L, Map<string, () => Sliced<R>>>();
  return (list, ...key) => {
    const ofList = remembered.get(list) ?? new Map<string, () => Sliced<R>>();
    remembered.set(list, ofList);
    const keyText = key.join('|');
    let work = ofList.get(keyText);
    if (!work) {
      const [earliest = ''] = ofList.keys();
      if (ofList.size >= KEYS_PER_LIST) ofList.delete(earliest);
      work = shareWork(() => derive(list, ...key));
      ofList.set(keyText, work);
    }
    return work();
  };
}

export function runToEnd<T>(work: Sliced<T>): T {
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
  }
}

/** Each entry does one step of its work and tells whether that was the last. */
const queue: (() => boolean)[] = [];
let isWorking = false;

function wantsMeasures(): boolean {
  try {
    return localStorage.getItem('kpi_perf_debug') === '1';
  } catch {
    // No storage, or a browser that forbids it.
    return false;
  }
}

function runSlice(): void {
  const deadline = performance.now() + SLICE_MS;
  for (let advance = queue.shift(); advance; advance = queue.shift()) {
    let isOver = advance();
    while (!isOver && performance.now() < deadline) isOver = advance();
    // To the back of the queue, so that a long chart doesn't hold up the figures behind it.
    if (!isOver) queue.push(advance);
    if (performance.now() >= deadline) return;
  }
}

async function workOffQueue(): Promise<void> {
  isWorking = true;
  const isMeasured = wantsMeasures();
  while (queue.length) {
    // Also before the first slice: the task that asked has just drawn a screen.
    await waitInLine();
    const start = performance.now();
    runSlice();
    if (isMeasured) performance.measure('kpi-slice', { start });
  }
  isWorking = false;
}

/**
 * Runs the work in the one queue of all indicators, which gives way to the page every 8 ms.
 * Once `signal` aborts, the work is dropped and the promise rejects with the signal's reason.
 */
export function runInSlices<T>(work: Sliced<T>, signal?: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    queue.push(() => {
      try {
        signal?.throwIfAborted();
        const step = work.next();
        if (!step.done) return false;
        resolve(step.value);
      } catch (error) {
        reject(error);
      }
      return true;
    });
    if (!isWorking) void workOffQueue();
  });
}
