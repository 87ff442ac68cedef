import { where } from 'firebase/firestore';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { readWholeCollection } from '@/core/history/serverReads';
import { mapWithYields } from '@/core/lists/slicedWork';
import { followedList } from '@/core/live/followedList';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';

const KEEP_ALIVE = 300_000;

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

/**
 * Live list, newest date first, shared by its subscribers; only lists that the server has confirmed. Returns the end
 * of the subscription.
 */
export function subscribeJournalEntries(
  companyId: string,
  onData: (list: ComprobanteContable[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  const source = followedList(accountingPaths(companyId).comprobantes, readStoredVoucher, {
    deletable: where('status', '==', 'BORRADOR'),
  });
  const key = keyOf(companyId);
  return subscribeSharedSource<ComprobanteContable[]>(
    {
      key: `${key}:${failures}`,
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start: (deliver, fail) =>
        source(
          (vouchers) => {
            const list = vouchers.sort(newestFirst);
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
