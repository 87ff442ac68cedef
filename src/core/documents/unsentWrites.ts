import { type DocumentData, doc, FieldValue, serverTimestamp } from 'firebase/firestore';
import { ownsCache } from '@/core/cloud/cacheOwner';
import { db } from '@/core/cloud/cloudClient';
import { isRecord } from '@/core/documents/fieldKinds';
import { newRequestId } from '@/core/documents/requestIds';
import type { DocumentWrite } from '@/core/documents/writeAtomically';
import {
  listScopedKeys,
  readScopedJson,
  removeScopedItem,
  writeScopedJson,
} from '@/core/storage/scopedStorage';
import { readTimestampDate } from '@/core/time/timestamps';

// What waits for the signal lies in the device's cache, which one page of a browser has. The other pages keep a copy of
// theirs in the browser's storage, under an id that they lock as long as they live: whoever gets the lock sends the rest.

const PREFIX = 'unsent_writes_v1:';

/** Marks a moment in the copy: milliseconds, or "now" for the server's time. */
const MOMENT = '__moment';

interface KeptWrite {
  action: DocumentWrite['action'];
  path: string;
  fields: unknown;
  entries: unknown;
}

const pageId = newRequestId();
let keptSoFar = 0;

if (!ownsCache) void navigator.locks.request(PREFIX + pageId, () => new Promise(() => {}));

const mapValues = (record: object, change: (value: unknown) => unknown): DocumentData =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]));

function toKept(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(toKept);
  if (value instanceof FieldValue) {
    if (value.isEqual(serverTimestamp())) return { [MOMENT]: 'now' };
    throw new Error('Of the markers only the time of the server can be kept');
  }
  if (!isRecord(value)) return { [MOMENT]: readTimestampDate(value)?.getTime() };
  return mapValues(value, toKept);
}

function fromKept(kept: unknown): unknown {
  if (Array.isArray(kept)) return kept.map(fromKept);
  if (!isRecord(kept)) return kept;
  if (!(MOMENT in kept)) return mapValues(kept, fromKept);
  return kept[MOMENT] === 'now' ? serverTimestamp() : new Date(Number(kept[MOMENT]));
}

/** Without the cache, what this page still has to send would end with it. */
export function keepUntilSent(writes: readonly DocumentWrite[], sending: Promise<void>): void {
  if (ownsCache) return;
  keptSoFar += 1;
  const key = `${PREFIX}${pageId}:${String(keptSoFar).padStart(6, '0')}`;
  try {
    const kept = writes.map(({ action, document, ...content }) => ({
      action,
      path: document.path,
      ...mapValues(content, toKept),
    }));
    writeScopedJson(key, kept);
  } catch (error) {
    console.error('[unsent writes]', error);
  }
  const forget = () => removeScopedItem(key);
  sending.then(forget, forget);
}

const recordOrNone = (value: unknown) => (isRecord(value) ? value : {});

function toWrite({ action, path, fields, entries }: KeptWrite): DocumentWrite {
  const document = doc(db, path);
  if (action === 'delete') return { action, document };
  const content = mapValues(recordOrNone(fields), fromKept);
  if (action !== 'update' || !entries) return { action, document, fields: content };
  return { action, document, fields: content, entries: mapValues(recordOrNone(entries), fromKept) };
}

/** Hands on what closed pages of the signed-in person left, now and whenever another one is closed, until it is ended. */
export function takeUpUnsentWrites(send: (writes: DocumentWrite[]) => void): () => void {
  const followed = new Set([pageId]);
  const ending = new AbortController();
  const { signal } = ending;

  const takeUp = (page: string) => {
    for (const key of listScopedKeys(`${PREFIX}${page}:`).sort()) {
      const kept = readScopedJson<KeptWrite[]>(key);
      if (kept) send(kept.map(toWrite));
      removeScopedItem(key);
    }
  };
  const follow = () => {
    for (const key of listScopedKeys(PREFIX)) {
      const [page = ''] = key.slice(PREFIX.length).split(':');
      if (followed.has(page)) continue;
      followed.add(page);
      navigator.locks.request(PREFIX + page, { signal }, () => takeUp(page)).catch(() => {});
    }
  };
  follow();
  window.addEventListener('storage', follow, { signal });
  return () => ending.abort();
}
