// The four lists. Each is built only while its tab is open, and apart from its search, which then builds nothing anew.
import { useSlicedResult } from '@/controls/useSlicedResult';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Pedido } from '@/core/records/orderRecord';
import type { Usuario } from '@/core/users/userRecords';
import { buildUserNameLookup } from '@/intelligence/audit-log/actors/auditActors';
import type { AuditPeriod } from '@/intelligence/audit-log/auditPeriod';
import { auditMillis } from '@/intelligence/audit-log/auditValues';
import { useDeletedAuditRecords } from '@/intelligence/audit-log/deletedAuditRecords';
import {
  buildEditedInvoices,
  type EditedInvoicesInput,
} from '@/intelligence/audit-log/invoice-edits/editedInvoices';
import {
  listManualChanges,
  type ManualChange,
} from '@/intelligence/audit-log/manual-changes/manualChanges';
import { mergeMovements } from '@/intelligence/audit-log/movements/movementMerge';
import type { MovementSources } from '@/intelligence/audit-log/movements/movementRows';
import type { StateActionSources } from '@/intelligence/audit-log/state-actions/stateActionRecords';
import {
  buildStateActions,
  findSettledOrders,
} from '@/intelligence/audit-log/state-actions/stateActionRows';

/**
 * One shared list, so a closed tab returns the same reference on each render and nothing that
 * depends on it sees a change. It must not be modified.
 */
const NONE: never[] = [];

export function useUndeleted<Row extends { id: string }>(rows: readonly Row[]): Row[] {
  const deleted = useDeletedAuditRecords();
  return rows.filter(({ id }) => !deleted.has(id));
}

export function useManualChanges(
  isActive: boolean,
  changes: readonly ManualChange[],
  period: AuditPeriod,
  users: readonly Usuario[],
) {
  'use memo';
  return isActive ? listManualChanges(changes, period, buildUserNameLookup(users)) : NONE;
}

export function useEditedInvoices(isActive: boolean, input: EditedInvoicesInput) {
  'use memo';
  // Taken apart so that the memoized result depends on the four values and not on the input
  // object, which may be a new one on each render.
  const { orders, entries, period, users } = input;
  return isActive ? buildEditedInvoices({ orders, entries, period, users }) : NONE;
}

/** Milliseconds of the last settled incident, 0 for none; null while unknown. */
export function useNewestSettlement(isWanted: boolean, orders: readonly Pedido[]): number | null {
  return useSlicedResult(async (signal) => {
    if (!isWanted) return null;
    // Starting from 0 makes 0 the answer when no order has a settlement date, distinct from the
    // null of a search that is unwanted or unfinished.
    let newest = 0;
    const visit = ({ novedadGestionadaAt }: Pedido) => {
      if (novedadGestionadaAt) newest = Math.max(newest, auditMillis(novedadGestionadaAt));
    };
    // Works through the orders in slices so that a long list does not hold up the page; the signal
    // lets an outdated run stop.
    await forEachInSlices(orders, visit, signal);
    return newest;
  });
}

/** Null until the settled orders are found. */
export function useStateActions(
  isActive: boolean,
  { orders, entries, tracking, manifests, users }: StateActionSources,
  period: AuditPeriod,
) {
  const deleted = useDeletedAuditRecords();
  // Only the search for settled orders is sliced. Period and deletions are no part of it and are
  // applied in the build below.
  const settled = useSlicedResult(async (signal) =>
    isActive ? findSettledOrders(orders, entries, signal) : null,
  );
  // Comes after the hooks, which React needs called in the same order on every render. A closed
  // tab gives an empty list, not the null that means still searching.
  if (!isActive) return NONE;
  if (!settled) return null;
  return buildStateActions(
    { orders: settled, entries, tracking, manifests, users },
    period,
    deleted,
  );
}

/** Null until the period's first merge is done; a colleague's sale merges again behind the rows that stand. */
export function useMovementTrail(
  isActive: boolean,
  { manualChanges, storedMovements, invoices, maps, period }: MovementSources,
  users: readonly Usuario[],
) {
  // The trail is kept together with the period it was merged for, so that the check at the end can
  // tell whose rows these are.
  const last = useSlicedResult(async (signal) => {
    if (!isActive) return null;
    const sources = { manualChanges, storedMovements, invoices, maps, period };
    // The current day is read when the merge runs, not when the hook was first used.
    const trail = await mergeMovements({ ...sources, users, today: todayLocalISODate() }, signal);
    return { period, trail };
  });
  if (!isActive) return NONE;
  // Compared by reference, so the caller must keep the same period object between renders. After a
  // switch from May to June, May's trail gives null until June's is merged; within one period the
  // previous rows stay while a new merge runs.
  return last?.period === period ? last.trail : null;
}
