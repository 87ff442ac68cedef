import {
  collection,
  getDocFromServer,
  getDocsFromCache,
  getDocsFromServer,
  limit,
  onSnapshot,
  orderBy,
  type QuerySnapshot,
  query,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { OPTIMIZED_ROUTE_SUMMARIES_COLLECTION } from '@/core/documents/collections';
import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readScopedJson, scopedStorageKey, writeScopedJson } from '@/core/storage/scopedStorage';
import {
  type RouteSummariesCache,
  type RouteSummaryEntry,
  sortRouteSummaries,
  toRouteSummaryEntry,
} from '@/routes/services/routeSummaryEntries';
import { summaryDocument } from '@/routes/services/routeWrites';

/** Name of the window event; its `detail` is the full list of `RouteSummaryEntry`. */
export const routeSummariesUpdatedEvent = 'app:optimized-route-summaries-updated';

declare global {
  interface WindowEventMap {
    [routeSummariesUpdatedEvent]: CustomEvent<RouteSummaryEntry[]>;
  }
}

const CACHE_KEY = 'gestor_rutas_resumen_v1';
const FRESH_FOR = 600_000;
const FOLLOWED_ROUTES = 100;

/** The last cache with its key, which names the user: a full storage would hand back an older one, or none. */
let remembered: { key: string; cache: RouteSummariesCache } | undefined;

function readStoredCache(): RouteSummariesCache | null {
  const stored = readScopedJson(CACHE_KEY);
  if (!isRecord(stored) || !Array.isArray(stored.routes)) return null;
  if (stored.version !== 1 && stored.version !== 2) return null;
  const isPresentForm = stored.version === 2;
  return {
    version: 2,
    complete: isPresentForm && stored.complete === true,
    serverFetchedAt: isPresentForm ? toFiniteNumber(stored.serverFetchedAt) : 0,
    routes: stored.routes.flatMap((entry: unknown) =>
      isRecord(entry) && typeof entry.id === 'string' ? toRouteSummaryEntry(entry.id, entry) : [],
    ),
  };
}

export function readRouteSummariesCache(): RouteSummariesCache | null {
  return remembered?.key === scopedStorageKey(CACHE_KEY) ? remembered.cache : readStoredCache();
}

/** Storage failures are ignored. */
export function writeRouteSummariesCache(
  routes: readonly RouteSummaryEntry[],
  serverFetchedAt: number,
  complete: boolean,
): void {
  const cache: RouteSummariesCache = { version: 2, complete, serverFetchedAt, routes: [...routes] };
  remembered = { key: scopedStorageKey(CACHE_KEY), cache };
  writeScopedJson(CACHE_KEY, cache);
}

/** Complete and read from the server less than ten minutes ago. */
export function isRouteSummariesCacheFresh(
  cache: RouteSummariesCache | null,
  now: number,
): boolean {
  return !!cache?.complete && cache.serverFetchedAt > 0 && now - cache.serverFetchedAt < FRESH_FOR;
}

/** Read whole and sorted here: an ordered query leaves out the routes that lack the field. */
const allSummaries = () => collection(db, OPTIMIZED_ROUTE_SUMMARIES_COLLECTION);

const entriesOf = ({ docs }: QuerySnapshot) =>
  sortRouteSummaries(docs.map((summary) => toRouteSummaryEntry(summary.id, summary.data())));

/** What the database's offline copy holds, newest first; may be empty. No network access. */
export async function readRouteSummariesFromCache(): Promise<RouteSummaryEntry[]> {
  return entriesOf(await getDocsFromCache(allSummaries()));
}

let runningRefresh: Promise<RouteSummaryEntry[]> | undefined;

/** Every summary from the server, newest first, also stored as the complete cache. Concurrent callers share one read. */
export function refreshRouteSummaries(): Promise<RouteSummaryEntry[]> {
  runningRefresh ??= getDocsFromServer(allSummaries())
    .then((snapshot) => {
      const entries = entriesOf(snapshot);
      writeRouteSummariesCache(entries, Date.now(), true);
      return entries;
    })
    .finally(() => {
      runningRefresh = undefined;
    });
  return runningRefresh;
}

/** All routes: those that this device knows and follows, else the server's. */
export async function loadRouteSummaries(): Promise<readonly RouteSummaryEntry[]> {
  const cache = readRouteSummariesCache();
  return cache?.complete ? cache.routes : refreshRouteSummaries();
}

/** Lays changes over a complete cache, or takes them alone. Only a refresh makes a cache complete or fresh. */
function announceChanges(
  cache: RouteSummariesCache | null,
  present: readonly RouteSummaryEntry[],
  goneIds: readonly string[] = [],
): void {
  const complete = cache?.complete ?? false;
  const known = cache?.complete ? cache.routes : [];
  const byId = new Map([...known, ...present].map((entry) => [entry.id, entry]));
  for (const id of goneIds) byId.delete(id);
  const detail = sortRouteSummaries(byId.values());
  writeRouteSummariesCache(detail, cache?.serverFetchedAt ?? 0, complete);
  window.dispatchEvent(new CustomEvent(routeSummariesUpdatedEvent, { detail }));
}

/** A summary leaves the live query when it is deleted, but also when newer ones push it out. */
async function checkRemoved(ids: readonly string[]): Promise<void> {
  const summaries = await Promise.all(ids.map((id) => getDocFromServer(summaryDocument(id))));
  // A refresh may have ended meanwhile.
  const cache = readRouteSummariesCache();
  if (!cache?.complete) return;
  announceChanges(
    cache,
    summaries.flatMap((one) => (one.exists() ? toRouteSummaryEntry(one.id, one.data()) : [])),
    summaries.filter((one) => !one.exists()).map(({ id }) => id),
  );
}

/** Follows the newest summaries and announces each change as a window event; returns the function that stops it. */
export function subscribeOptimizedRouteSummaries(onError?: (error: unknown) => void): () => void {
  return onSnapshot(
    query(allSummaries(), orderBy('fecha_creacion', 'desc'), limit(FOLLOWED_ROUTES)),
    (snapshot) => {
      const cache = readRouteSummariesCache();
      announceChanges(cache, entriesOf(snapshot));
      const removed = snapshot.docChanges().filter(({ type }) => type === 'removed');
      if (!cache?.complete || removed.length === 0) return;
      checkRemoved(removed.map((change) => change.doc.id)).catch(() => {
        // The next refresh drops what is gone.
      });
    },
    (error) => onError?.(error),
  );
}
