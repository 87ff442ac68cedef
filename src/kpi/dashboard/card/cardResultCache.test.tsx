/*
 * Checks what the card cache recalls, for whom and for how long, and what it writes to browser
 * storage. Keys come from the real cardCacheKey, so the tests also cover how a key tells cards,
 * figures and clients apart. Saving waits for a timer, so a test has to run the timers before it
 * looks at the storage.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readScopedItem, writeScopedJson } from '@/core/storage/scopedStorage';
import { SESSION_KEY } from '@/core/storage/sharedKeys';
import { cardCacheKey } from '@/kpi/dashboard/card/cardCacheKey';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { buildCardFrame } from '@/kpi/dashboard/card/cardFrame';
import { recallCardResult, storeCardResult } from '@/kpi/dashboard/card/cardResultCache';
import { cycleConfigOn } from '@/kpi/dashboard/card/kpiCycleConfig';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { aDefinition } from '@/testing/sampleIndicators';

const HOUR = 3_600_000;
const STORAGE_KEY = 'kpi_card_results_v1';

const signIn = (user: string) => localStorage.setItem(SESSION_KEY, JSON.stringify({ user }));

function keyOf(card: Partial<SysKpiDefinition>, clientCode = 'A'): string {
  const kpi = aDefinition({ id: 'k-1', ...card });
  const scope: CardScope = {
    context: 'CLIENT',
    forcedContextId: clientCode,
    viewScope: 'GLOBAL',
    cycle: cycleConfigOn('2025-10-15', []),
    remuneracionRules: [],
    day: '2025-10-15',
  };
  return cardCacheKey(kpi, 0, buildCardFrame(kpi, scope), scope);
}

const store = (key: string, value: number | string) =>
  storeCardResult(key, { value, subMetrics: [], updatedAt: Date.now() });

const shown = (key: string) => recallCardResult(key, Date.now())?.value;

beforeEach(({ task }) => {
  vi.useFakeTimers({ now: new Date(2025, 9, 15, 10) });
  // The test's id serves as the user, so each test begins with an empty cache and storage of its
  // own.
  signIn(task.id);
});
afterEach(() => {
  vi.useRealTimers();
});

test('a last number stands in for two days, and only for the same figure of the same client', () => {
  store(keyOf({}), 120_000);
  // The limit itself still counts as fresh; the single millisecond added further down is what
  // makes the entry too old.
  vi.advanceTimersByTime(48 * HOUR);
  expect(shown(keyOf({}))).toBe(120_000);
  expect(shown(keyOf({ id: 'k-2' }))).toBe(120_000);
  expect(shown(keyOf({}, 'B'))).toBeUndefined();
  expect(shown(keyOf({ id: 'k-2', period: 'YEAR' }))).toBeUndefined();
  expect(shown(keyOf({ id: 'k-2', label: 'Ventas Diarias' }))).toBeUndefined();
  vi.advanceTimersByTime(1);
  expect(shown(keyOf({}))).toBeUndefined();
});

test('the next person on the device neither sees nor stores the numbers of the last', () => {
  store(keyOf({}), 120_000);
  signIn('luis');
  // The save set off for the first user comes due now, finds another user's cache in place and
  // writes nothing.
  vi.runAllTimers();
  expect(shown(keyOf({}))).toBeUndefined();
  expect(readScopedItem(STORAGE_KEY)).toBeNull();
});

test("long results stay in memory and don't fill the browser's storage", () => {
  store(keyOf({}, 'long'), 'x'.repeat(20_001));
  // Each entry takes 19,000 characters plus its key and wrapping. 26 of them fit into 500,000,
  // while 27 would need at least 513,000.
  for (let client = 0; client < 40; client++) store(keyOf({}, `C-${client}`), 'y'.repeat(19_000));
  vi.runAllTimers();
  const stored = readScopedItem(STORAGE_KEY) ?? '';
  expect(stored.length).toBeLessThanOrEqual(500_000);
  expect(stored).not.toContain('xxx');
  expect(Object.keys(JSON.parse(stored))).toHaveLength(26);
  expect(shown(keyOf({}, 'long'))).toHaveLength(20_001);
});

test('damaged entries are passed over', () => {
  const updatedAt = Date.now();
  // Written before the first recall, because the cache reads the storage just once for a user.
  // Client B's 7 must not stand in for client A's unreadable value.
  writeScopedJson(STORAGE_KEY, {
    [keyOf({})]: { value: { pesos: 5 }, updatedAt },
    [keyOf({}, 'B')]: { value: 7, subMetrics: 'none', updatedAt },
    'no key': null,
  });
  expect(shown(keyOf({}))).toBeUndefined();
  expect(recallCardResult(keyOf({}, 'B'), Date.now())).toMatchObject({ value: 7, subMetrics: [] });
});
