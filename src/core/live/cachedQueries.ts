import {
  type DocumentData,
  getDocsFromCache,
  getDocsFromServer,
  type Query,
  type QueryConstraint,
  where,
} from 'firebase/firestore';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { HistoricalDocument } from '@/core/history/historicalRecords';
import { readNewestFirst, readWholeCollection } from '@/core/history/serverReads';
import { mapWithYields } from '@/core/lists/slicedWork';
import { tenantSourceKey } from '@/core/live/sharedSources';

/** A document with its id. */
export type QueryRow = { id: string } & DocumentData;

export interface CachedQueryOptions<T> {
  /** Age up to which rows from the server aren't read again; 120000 ms when not given. */
  maxAgeMs?: number;
  /** Called with the rows already held, then with those of the server. */
  onRows(rows: T[]): void;
}

interface HeldRows {
  rows: unknown[];
  /** Time of the server's answer; 0 for rows of the local cache, which never count as fresh. */
  refreshedAt: number;
}

/** By project, account and key: somebody else may sign in on the same page. */
const heldRows = new Map<string, HeldRows>();
const serverReads = new Map<string, Promise<unknown[]>>();

/** "prefix:start:end"; an empty bound gives "inicio" or "fin". */
export function buildRangeCacheKey(prefix: string, start: string, end: string): string {
  return `${prefix}:${start || 'inicio'}:${end || 'fin'}`;
}

/** The local time on a day, YYYY-MM-DD; null for any other text. */
function momentOfDay(day: string, ...time: [number, number, number, number]): Date | null {
  const [, year, month, date] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(day) ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(date), ...time) : null;
}

const momentsOfDays = (start: string, end: string) => ({
  from: momentOfDay(start, 0, 0, 0, 0),
  to: momentOfDay(end, 23, 59, 59, 999),
});

/** For a timestamp field: from the start of the first day to the end of the last, local time; "" leaves a bound out. */
export function buildDateRangeConstraints(
  field: string,
  start: string,
  end: string,
): QueryConstraint[] {
  const { from, to } = momentsOfDays(start, end);
  return [...(from ? [where(field, '>=', from)] : []), ...(to ? [where(field, '<=', to)] : [])];
}

type ServerRead = () => Promise<QueryRow[]>;

const toRows = (documents: HistoricalDocument[]): Promise<QueryRow[]> =>
  mapWithYields(documents, ({ id, data }) => ({ ...data, id }));

/**
 * In place of a query for days that hold many thousands of documents, the newest first: storing those in the device's
 * cache stops the page for seconds. So there are none without a connection.
 */
export function longRange(
  collectionName: string,
  field: string,
  start: string,
  end: string,
): ServerRead {
  return async () =>
    toRows(await readNewestFirst(collectionName, field, momentsOfDays(start, end)));
}

/** The same for a field that holds date texts. */
export function longTextRange(
  collectionName: string,
  field: string,
  start: string,
  end: string,
): ServerRead {
  // The last character of the private area: texts that go on after the end text, such as a time, still belong to it.
  const range = { from: start || null, to: end ? `${end}\uf8ff` : null };
  return async () => toRows(await readNewestFirst(collectionName, field, range));
}

/** The same for all documents of a collection, in the order of their ids. */
export const longCollection =
  (collectionName: string): ServerRead =>
  async () =>
    toRows(await readWholeCollection(collectionName, { areShort: true }));

/** Rows held in memory for the key. */
export function getCachedQueryRows<T = QueryRow>(key: string): T[] | null {
  return (heldRows.get(tenantSourceKey(`:${key}`))?.rows as T[] | undefined) ?? null;
}

async function readLocalCache(key: string, query: Query): Promise<void> {
  try {
    const rows = snapshotRecords(await getDocsFromCache(query));
    // Another caller may have had the server's answer meanwhile.
    if (!heldRows.has(key)) heldRows.set(key, { rows, refreshedAt: 0 });
  } catch {
    // The server is asked next, whatever the cache says.
  }
}

/** One read for all who ask for the key at the same time. */
function readServer(key: string, query: Query | ServerRead): Promise<unknown[]> {
  const running = serverReads.get(key);
  if (running) return running;
  const read = (
    typeof query === 'function' ? query() : getDocsFromServer(query).then(snapshotRecords)
  )
    .then((rows) => {
      heldRows.set(key, { rows, refreshedAt: Date.now() });
      return rows;
    })
    .finally(() => serverReads.delete(key));
  serverReads.set(key, read);
  return read;
}

/** Rejects when the server read fails; rows already held have been shown by then. */
export async function loadCachedQuery<T = QueryRow>(
  name: string,
  query: Query | ServerRead,
  { maxAgeMs = 120_000, onRows }: CachedQueryOptions<T>,
): Promise<void> {
  const key = tenantSourceKey(`:${name}`);
  if (!heldRows.has(key) && typeof query !== 'function') await readLocalCache(key, query);
  const held = heldRows.get(key);
  if (held) onRows(held.rows as T[]);
  const isFresh = held?.refreshedAt && Date.now() - held.refreshedAt < maxAgeMs;
  if (isFresh) return;
  onRows((await readServer(key, query)) as T[]);
}
