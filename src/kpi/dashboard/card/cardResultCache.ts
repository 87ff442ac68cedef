import { createRecordReader, isRecord, listOf, recordOf } from '@/core/documents/fieldKinds';
import { readScopedJson, writeScopedItem } from '@/core/storage/scopedStorage';
import { type CardKeyTraits, cardKeyTraits } from '@/kpi/dashboard/card/cardCacheKey';
import type { CardGoals } from '@/kpi/dashboard/card/cardGoals';
import type { KpiCardResult, KpiSubMetricResult } from '@/kpi/dashboard/card/cardResult';
import { perUser } from '@/kpi/dashboard/perUser';
import type { CommercialChallengeGoal } from '@/kpi/engine/card/cardTypes';

const STORAGE_KEY = 'kpi_card_results_v1';
const LIFETIME_MS = 48 * 60 * 60 * 1000;
const MAX_ENTRIES = 320;
const SAVE_DELAY_MS = 100;

// The browser's storage is small, and unsent orders need it more; longer results stay in memory alone.
const MAX_ENTRY_CHARACTERS = 20_000;
const MAX_STORED_CHARACTERS = 500_000;

interface Entry {
  result: KpiCardResult;
  traits: CardKeyTraits | null;
}

type Cache = Map<string, Entry>;

const readResult = createRecordReader<KpiCardResult>(
  {
    value: 'number',
    challengeValue: 'number',
    updatedAt: 'number',
    subMetrics: listOf(
      recordOf<KpiSubMetricResult>({ fieldKey: 'text', label: 'text', value: 'number' }),
    ),
    goals: recordOf<CardGoals>(
      { target: 'number', commercialChallengeGoal: recordOf<CommercialChallengeGoal>({}) },
      { target: 0 },
    ),
  },
  { subMetrics: [], updatedAt: 0 },
);

const currentCache = perUser((): Cache => {
  const stored = readScopedJson(STORAGE_KEY);
  const cache: Cache = new Map();
  for (const [key, entry] of Object.entries(isRecord(stored) ? stored : {})) {
    const result = readResult(entry);
    const hasValue = typeof result.value === 'number' || typeof result.value === 'string';
    if (hasValue) cache.set(key, { result, traits: cardKeyTraits(key) });
  }
  return cache;
});

const isFresh = ({ result }: Entry, now: number) => now - result.updatedAt <= LIFETIME_MS;

const newestFirst = (a: Entry, b: Entry) => b.result.updatedAt - a.result.updatedAt;

/** "" when it is too long to be stored. A series of megabytes isn't turned into JSON to find that out. */
function storedText(key: string, result: KpiCardResult): string {
  const values = [result, ...result.subMetrics].map(({ value }) => String(value));
  if (values.some(({ length }) => length > MAX_ENTRY_CHARACTERS)) return '';
  const text = `${JSON.stringify(key)}:${JSON.stringify(result)}`;
  return text.length > MAX_ENTRY_CHARACTERS ? '' : text;
}

function save(cache: Cache): void {
  // Somebody else has signed in meanwhile.
  if (cache !== currentCache()) return;
  const now = Date.now();
  const kept = [...cache]
    .filter(([, entry]) => isFresh(entry, now))
    .sort(([, a], [, b]) => newestFirst(a, b))
    .slice(0, MAX_ENTRIES);
  cache.clear();
  const texts: string[] = [];
  let room = MAX_STORED_CHARACTERS - 1;
  for (const [key, entry] of kept) {
    cache.set(key, entry);
    const text = storedText(key, entry.result);
    if (!text || text.length >= room) continue;
    room -= text.length + 1;
    texts.push(text);
  }
  writeScopedItem(STORAGE_KEY, `{${texts.join(',')}}`);
}

let pendingSave: ReturnType<typeof setTimeout> | undefined;

/** In memory at once, in browser storage a moment later. */
export function storeCardResult(cacheKey: string, result: KpiCardResult): void {
  const cache = currentCache();
  cache.set(cacheKey, { result, traits: cardKeyTraits(cacheKey) });
  clearTimeout(pendingSave);
  pendingSave = setTimeout(() => save(cache), SAVE_DELAY_MS);
}

/**
 * What a card can show until it has computed: its result under this key, else its latest one, else the value of another
 * card of the same figure. Never that of another client, provider, user or scope.
 */
export function recallCardResult(cacheKey: string, now: number): KpiCardResult | undefined {
  const cache = currentCache();
  const exact = cache.get(cacheKey);
  if (exact && isFresh(exact, now)) return exact.result;
  const wanted = cardKeyTraits(cacheKey);
  if (!wanted) return undefined;
  const ofOwner = [...cache.values()]
    .filter((entry) => entry.traits?.owner === wanted.owner && isFresh(entry, now))
    .sort(newestFirst);
  const own = ofOwner.find(({ traits }) => traits?.cardId === wanted.cardId);
  if (own) return own.result;
  const twin = ofOwner.find(({ traits }) => traits?.figure === wanted.figure)?.result;
  return twin && { value: twin.value, subMetrics: [], updatedAt: twin.updatedAt };
}
