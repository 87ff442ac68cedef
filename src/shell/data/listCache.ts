import { createIdleSaves, type IdleSaves } from '@/core/history/idleSaves';
import { yieldToUi } from '@/core/lists/slicedWork';
import {
  readScopedItem,
  removeScopedItem,
  scopedStorageKey,
  writeScopedItem,
  writeScopedJson,
} from '@/core/storage/scopedStorage';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

export const CLIENTS_CACHE = 'app_cached_clientes_v1';
export const PRODUCTS_CACHE = 'app_cached_catalogo_v1';
export const KPIS_CACHE = 'app_cached_kpis_v1';

/**
 * Characters that both long lists may take together. The browser gives a site some five million, and drafts of unsent
 * orders need room; a longer list comes from the database's own cache.
 */
const LONG_LISTS_LIMIT = 2_000_000;
/** Milliseconds without a change after which a long list is stored. */
const SAVE_PAUSE = 3000;

/** One copy for the user, one for those who have none of their own yet. */
export function cacheKpis(kpis: readonly SysKpiDefinition[]): void {
  for (const scope of ['runtime-user', 'runtime'] as const) {
    writeScopedJson(KPIS_CACHE, kpis, { scope });
  }
}

/** The list as text, made in slices; null when it is longer than allowed. */
async function toText(list: readonly unknown[], limit: number): Promise<string | null> {
  const records: string[] = [];
  let length = 2;
  for (const [index, record] of list.entries()) {
    if (index > 0 && index % 200 === 0) await yieldToUi();
    const text = JSON.stringify(record);
    length += text.length + 1;
    if (length > limit) return null;
    records.push(text);
  }
  return `[${records.join(',')}]`;
}

async function saveLongList(key: string, list: readonly unknown[]): Promise<void> {
  if (!list.length) return;
  const place = scopedStorageKey(key);
  const other = key === CLIENTS_CACHE ? PRODUCTS_CACHE : CLIENTS_CACHE;
  const text = await toText(list, LONG_LISTS_LIMIT - (readScopedItem(other)?.length ?? 0));
  // Nothing of a user is left behind who has signed out meanwhile.
  if (scopedStorageKey(key) !== place) return;
  if (text === null) removeScopedItem(key);
  else writeScopedItem(key, text);
}

/** One after the other: each has to know how much room the other one takes. */
let saving = Promise.resolve();

/** Stores the newest list that `getList` gives, when the page is idle; an empty one is left out. */
export function createLongListSaves(key: string, getList: () => readonly unknown[]): IdleSaves {
  return createIdleSaves(
    () => {
      saving = saving.then(() => saveLongList(key, getList()));
      return saving;
    },
    () => SAVE_PAUSE,
  );
}
