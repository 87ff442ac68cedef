/*
 * These tests follow a figure from the engine through the memo and the sliced computation: when a
 * result is reused, when it is dropped and who shares the work. Orders that count the reads of
 * their date show how much work was really done. The memo lives as long as the module and isn't
 * emptied between tests, so each test relies on new lists, which get new identities and thereby
 * new memo keys.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { memoKeyOf, recallMetric, rememberMetric } from '@/kpi/engine/metrics/metricMemo';
import { runInSlices, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { anOrder } from '@/testing/sampleRecords';

const MARCH = { startDate: '2025-03-01', endDate: '2025-03-31' };

/** Orders of March that tell when their date is read. */
function watchedOrders(count: number, onRead: (reads: number) => void = () => {}) {
  const seen = { reads: 0 };
  // The getter is written after the spread, so it replaces the sample's own date and runs at each
  // read. `onRead` can throw or abort there, in the middle of a pass.
  const peds = Array.from(
    { length: count },
    (): Pedido => ({
      ...anOrder(),
      get fecha() {
        seen.reads += 1;
        onRead(seen.reads);
        return '2025-03-10';
      },
    }),
  );
  return { seen, context: { ...MARCH, peds } satisfies KpiContext };
}

/** Makes every step seem to use up its slice. */
function slowMachine() {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 10));
}

/**
 * Looks without computing. The key must be in lower case, as the engine lowers it before it builds
 * the memo key.
 */
const known = (key: string, context: KpiContext) => recallMetric(memoKeyOf(key, context));

// A set date or a leaping clock would otherwise reach into the tests that follow.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a result is known by its key in any case and by the identity of the lists, also a 0', () => {
  const context = { ...MARCH, peds: [] };
  expect(known('op_pedidos_total', context)).toBeUndefined();
  expect(kpiEngine.calculate('OP_PEDIDOS_TOTAL', context)).toBe(0);
  // The spread makes a new context around the same `peds` array, and only the array's identity
  // enters the key.
  expect(known('op_pedidos_total', { ...context })).toBe(0);
  for (const change of [
    { peds: [] },
    { endDate: '2025-03-30' },
    { forcedContextType: 'USER' as const },
  ]) {
    expect(known('op_pedidos_total', { ...context, ...change })).toBeUndefined();
  }
});

test('what is remembered ends at midnight', () => {
  const isKnownAt = (time: string) => {
    vi.setSystemTime(new Date(time));
    const before = known('sys_ciclo_comercial', MARCH);
    kpiEngine.calculate('sys_ciclo_comercial', MARCH);
    return before !== undefined;
  };
  // Without a zone these are local times, like the day in the memo key. The second finds what the
  // first left; two minutes after midnight the key holds another day.
  const times = ['2025-03-11T18:00', '2025-03-11T23:59', '2025-03-12T00:01'];
  expect(times.map(isKnownAt)).toEqual([false, true, false]);
});

test('an unknown key is 0 without a word, a failure is 0 and told once', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // 'constructor' is a name that plain objects inherit, so a careless lookup in one would find
  // something for it.
  for (const key of ['', 'constructor', 'des_nada', 'chart_pdv_nada']) {
    expect(kpiEngine.calculate(key, {})).toBe(0);
  }
  expect(warn).not.toHaveBeenCalled();

  // Only the first read throws, so computing again would give 2. The second 0 therefore comes from
  // the memo.
  const { context } = watchedOrders(2, (reads) => {
    if (reads === 1) throw new Error('spoilt');
  });
  expect(await kpiEngine.calculateInSlices('op_pedidos_total', context)).toBe(0);
  expect(kpiEngine.calculate('op_pedidos_total', context)).toBe(0);
  expect(warn.mock.calls).toEqual([
    ['[KPI] Error calculando métrica', 'op_pedidos_total', new Error('spoilt')],
  ]);
  // The index that failed is not left half made for the next key.
  expect(kpiEngine.calculate('log_pedidos_preparados', context)).toBe(2);
});

test('the oldest results go when there are too many or their texts are too long', () => {
  rememberMetric('first', { result: 1 });
  // With 'first' this makes 4000 entries, the most that the memo holds. 'long' is one too many and
  // pushes out 'first', although it has just been read.
  for (let entry = 1; entry < 4000; entry += 1) rememberMetric(`entry ${entry}`, { result: 1 });
  expect(recallMetric('first')).toBe(1);
  rememberMetric('long', { result: 'x'.repeat(20_000_000) });
  expect(['first', 'entry 1'].map(recallMetric)).toEqual([undefined, 1]);
  // 20 and 31 million characters exceed the 30 million allowed, so everything older goes. The
  // newest stays although it is too long by itself.
  rememberMetric('too long', { result: 'x'.repeat(31_000_000) });
  expect(['long', 'too long'].map((key) => typeof recallMetric(key))).toEqual([
    'undefined',
    'string',
  ]);
});

test('cards share one pass over the orders, also with one that leaves and one that can’t wait', async () => {
  slowMachine();
  const leaving = new AbortController();
  // The abort comes at the 600th read, while the other cards still wait for the same pass.
  const { seen, context } = watchedOrders(2000, (reads) => reads === 600 && leaving.abort());
  const left = kpiEngine.calculateInSlices('op_pedidos_total', context, leaving.signal);
  const staying = ['op_pedidos_total', 'log_pedidos_preparados'].map((key) =>
    kpiEngine.calculateInSlices(key, context),
  );

  await expect(left).rejects.toThrow();
  expect(seen.reads).toBeLessThan(2000);
  // Joins the computation under way and finishes it at once, without slices. Had it started anew,
  // the count of reads below would exceed 2000.
  expect(kpiEngine.calculate('op_pedidos_total', context)).toBe(2000);
  expect(await Promise.all(staying)).toEqual([2000, 2000]);
  expect(seen.reads).toBe(2000);
});

test('work that nobody waits for stops and leaves no result', async () => {
  const leaving = new AbortController();
  // Nobody else waits here, so the abort also removes the shared computation, and the last call
  // begins a new one.
  const { seen, context } = watchedOrders(2000, () => leaving.abort());
  await expect(
    kpiEngine.calculateInSlices('op_pedidos_total', context, leaving.signal),
  ).rejects.toThrow();
  expect(seen.reads).toBeLessThan(2000);
  expect(known('op_pedidos_total', context)).toBeUndefined();
  expect(await kpiEngine.calculateInSlices('op_pedidos_total', context)).toBe(2000);
});

test('long work doesn’t hold up the short work behind it', async () => {
  slowMachine();
  function* steps(count: number): Sliced<number> {
    for (let step = 0; step < count; step += 1) yield;
    return count;
  }
  // The long work is started first, so the short one can win the race only if the two take turns.
  const both = [runInSlices(steps(20)), runInSlices(steps(1))];
  expect(await Promise.race(both)).toBe(1);
  // Lets the long work end before the clock is restored.
  await Promise.all(both);
});
