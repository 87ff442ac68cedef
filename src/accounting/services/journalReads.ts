import {
  collection,
  type Firestore,
  type QueryConstraint,
  query,
  Timestamp,
  where,
} from 'firebase/firestore';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { readLatestChange, readWholeCollection } from '@/core/history/serverReads';
import { mapWithYields } from '@/core/lists/slicedWork';
import { onlineList } from '@/core/live/onlineList';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';
import type { LiveSource } from '@/core/live/useLiveSource';

const KEEP_ALIVE = 300_000;
/** Milliseconds between the time that a write bears and its becoming visible, at most. */
const WRITE_UNDER_WAY = 30_000;

const lastLists = new Map<string, ComprobanteContable[]>();
const pendingReads = new Map<string, Promise<ComprobanteContable[]>>();
/** Part of the live list's key, so that nobody joins one that has failed. */
let failures = 0;

/** Of the signed-in account: the next user of the page starts with nothing. */
const keyOf = (companyId: string) => tenantSourceKey(`:contabilidad:${companyId}:comprobantes:all`);

function newestFirst(one: ComprobanteContable, other: ComprobanteContable): number {
  if (one.date !== other.date) return one.date < other.date ? 1 : -1;
  return one.id < other.id ? -1 : 1;
}

async function readJournal(path: string): Promise<ComprobanteContable[]> {
  const documents = await readWholeCollection(path);
  const list = await mapWithYields(documents, ({ id, data }) => readStoredVoucher({ ...data, id }));
  return list.sort(newestFirst);
}

/** Newest date first; overlapping calls for one company share a read. */
export async function listJournalEntries(companyId: string): Promise<ComprobanteContable[]> {
  const { comprobantes } = accountingPaths(companyId);
  const key = keyOf(companyId);
  const read =
    pendingReads.get(key) ??
    readJournal(comprobantes)
      .then((list) => {
        lastLists.set(key, list);
        return list;
      })
      .finally(() => pendingReads.delete(key));
  pendingReads.set(key, read);
  return read;
}

/** The last list of this session; the device keeps no vouchers. */
export const listJournalEntriesCached = (companyId: string): ComprobanteContable[] =>
  lastLists.get(keyOf(companyId)) ?? [];

/** What isn't visible yet will have a later `updatedAt`. Never past the latest change: this device's clock may be ahead. */
async function findCursor(path: string): Promise<Timestamp> {
  const latest = (await readLatestChange(path))?.data.updatedAt;
  if (!(latest instanceof Timestamp)) return Timestamp.fromMillis(0);
  const settled = Date.now() - WRITE_UNDER_WAY;
  return latest.toMillis() < settled ? latest : Timestamp.fromMillis(settled);
}

/**
 * A live query of years of vouchers holds the page for seconds, even in memory. So the journal is read once, and two short
 * lists follow it: what has changed since, and the drafts, which alone can be deleted.
 */
const liveJournal =
  (path: string): LiveSource<ComprobanteContable[]> =>
  (onData, onError) => {
    const held: Partial<Record<'booked' | 'drafts' | 'changed', ComprobanteContable[]>> = {};
    const stops: (() => void)[] = [];
    let isStopped = false;

    const hold = (part: keyof typeof held, list: ComprobanteContable[]) => {
      held[part] = list;
      const { booked, drafts, changed } = held;
      if (isStopped || !booked || !drafts || !changed) return;
      const newer = new Map([...drafts, ...changed].map((voucher) => [voucher.id, voucher]));
      // Sorting a list that is nearly in order is one pass.
      onData([...booked.filter(({ id }) => !newer.has(id)), ...newer.values()].sort(newestFirst));
    };
    const follow = (filter: QueryConstraint, onList: (list: ComprobanteContable[]) => void) => {
      const question = (database: Firestore) => query(collection(database, path), filter);
      if (!isStopped) stops.push(onlineList(question, readStoredVoucher)(onList, onError));
    };
    const readRest = async () => {
      follow(where('updatedAt', '>', await findCursor(path)), (list) => hold('changed', list));
      const booked = (await readJournal(path)).filter(({ status }) => status !== 'BORRADOR');
      hold('booked', booked);
    };

    // The drafts first: they wait for a connection, where a read would fail.
    follow(where('status', '==', 'BORRADOR'), (drafts) => {
      if (!held.drafts) readRest().catch(onError);
      hold('drafts', drafts);
    });
    return () => {
      isStopped = true;
      for (const stop of stops) stop();
    };
  };

/**
 * Live list, newest date first, shared by its subscribers; only lists that the server has confirmed. Returns the end
 * of the subscription.
 */
export function subscribeJournalEntries(
  companyId: string,
  onData: (list: ComprobanteContable[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  const source = liveJournal(accountingPaths(companyId).comprobantes);
  const key = keyOf(companyId);
  return subscribeSharedSource<ComprobanteContable[]>(
    {
      key: `${key}:${failures}`,
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start: (deliver, fail) =>
        source(
          (list) => {
            lastLists.set(key, list);
            deliver(list);
          },
          (error) => {
            failures++;
            fail(error);
          },
        ),
    },
    onData,
    onError,
  );
}
