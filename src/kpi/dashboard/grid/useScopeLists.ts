/*
 * Picks out an owner's orders and visits in slices, and does so again when the full lists or the
 * extra records change. While the full lists are awaited, a client's records are read apart and
 * merged in.
 */
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useRead } from '@/controls/useRead';
import { loadClientContextLists } from '@/kpi/dashboard/grid/clientContextLists';
import { type ListOwner, listsOf, type ScopeLists } from '@/kpi/dashboard/grid/scopeLists';
import { runInSlices } from '@/kpi/engine/metrics/slicedMetric';

/** The owner's orders and visits, without an owner all of them; null while they are being picked out. */
export function useScopeLists(owner: ListOwner | null, all: ScopeLists): ScopeLists | null {
  const isAwaited = useIsAwaited('orders', 'visits');
  // The owner is a new object on each render; its JSON text stays equal while its content does.
  const ownerKey = owner && JSON.stringify(owner);
  const clientIds = owner?.kind === 'CLIENT' ? owner.ids : [];
  const { data: extra } = useRead<ScopeLists>(
    clientIds.length && isAwaited ? ownerKey : null,
    (signal, showMeanwhile) => loadClientContextLists(clientIds, signal, showMeanwhile),
  );
  const { data: own, isLoading } = useRead(
    ownerKey,
    async (signal) => (owner ? runInSlices(listsOf(owner, all, extra), signal) : all),
    { refreshOn: [all.orders, all.visits, extra] },
  );
  if (!owner) return all;
  // A result that is being replaced counts as missing.
  return own && !isLoading ? own : null;
}
