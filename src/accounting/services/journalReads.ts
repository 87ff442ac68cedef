import {
  collection,
  getDocs,
  onSnapshot,
  type QueryDocumentSnapshot,
  type QuerySnapshot,
} from 'firebase/firestore';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import { readFromDevice } from '@/accounting/services/accountingReads';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { db } from '@/core/cloud/cloudClient';
import { countDocuments, readWholeCollection } from '@/core/history/serverReads';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';

const KEEP_ALIVE = 300_000;

/** From so many vouchers on, the database client needs many seconds to put them into an empty cache. */
const LONG_JOURNAL = 3000;

const lastLists = new Map<string, ComprobanteContable[]>();
const pendingReads = new Map<string, Promise<ComprobanteContable[]>>();

/** Of the signed-in account: the next user of the page starts with nothing. */
const keyOf = (companyId: string) => tenantSourceKey(`:contabilidad:${companyId}:comprobantes:all`);

const toVoucher = (document: QueryDocumentSnapshot) =>
  readStoredVoucher({ ...document.data(), id: document.id });

function newestFirst(one: ComprobanteContable, other: ComprobanteContable): number {
  if (one.date !== other.date) return one.date < other.date ? 1 : -1;
  return one.id < other.id ? -1 : 1;
}

const toVouchers = (snapshot: QuerySnapshot) => snapshot.docs.map(toVoucher).sort(newestFirst);

/** Reads only what changed; the others keep their identity, and sorting a list that is nearly in order is one pass. */
function withChanges(list: ComprobanteContable[], snapshot: QuerySnapshot): ComprobanteContable[] {
  const changes = snapshot.docChanges();
  if (changes.length === 0) return list;
  const changed = new Set(changes.map(({ doc }) => doc.id));
  return list
    .filter(({ id }) => !changed.has(id))
    .concat(changes.flatMap(({ type, doc }) => (type === 'removed' ? [] : toVoucher(doc))))
    .sort(newestFirst);
}

/** Newest date first; overlapping calls for one company share a read. */
export async function listJournalEntries(companyId: string): Promise<ComprobanteContable[]> {
  const { comprobantes } = accountingPaths(companyId);
  const key = keyOf(companyId);
  const read =
    pendingReads.get(key) ??
    getDocs(collection(db, comprobantes))
      .then((snapshot) => {
        const list = toVouchers(snapshot);
        lastLists.set(key, list);
        return list;
      })
      .finally(() => pendingReads.delete(key));
  pendingReads.set(key, read);
  return read;
}

/** The last list of this session, else what the device holds. */
export async function listJournalEntriesCached(companyId: string): Promise<ComprobanteContable[]> {
  const { comprobantes } = accountingPaths(companyId);
  return lastLists.get(keyOf(companyId)) ?? readFromDevice(comprobantes, toVouchers);
}

/** A long journal straight from the server, for a device that holds none of it; empty for a short one or a failure. */
export async function listLongJournalAhead(companyId: string): Promise<ComprobanteContable[]> {
  const { comprobantes } = accountingPaths(companyId);
  try {
    if ((await countDocuments(comprobantes)) < LONG_JOURNAL) return [];
    const documents = await readWholeCollection(comprobantes);
    return documents.map(({ id, data }) => readStoredVoucher({ ...data, id })).sort(newestFirst);
  } catch {
    return [];
  }
}

/**
 * Live list, newest date first, shared by its subscribers; only lists that the server has confirmed. Returns the end
 * of the subscription.
 */
export function subscribeJournalEntries(
  companyId: string,
  onData: (list: ComprobanteContable[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  const { comprobantes } = accountingPaths(companyId);
  const key = keyOf(companyId);
  return subscribeSharedSource<ComprobanteContable[]>(
    {
      key,
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start(deliver, fail) {
        let list: ComprobanteContable[] = [];
        let delivered: ComprobanteContable[] | undefined;
        return onSnapshot(
          collection(db, comprobantes),
          { includeMetadataChanges: true },
          (snapshot) => {
            // The changes of a cached snapshot aren't told again when the server confirms them.
            list = withChanges(list, snapshot);
            if (snapshot.metadata.fromCache || list === delivered) return;
            delivered = list;
            lastLists.set(key, list);
            deliver(list);
          },
          fail,
        );
      },
    },
    onData,
    onError,
  );
}
