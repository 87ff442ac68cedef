import { useDeferredValue, useEffect } from 'react';
import {
  filterVouchers,
  groupVouchersByOperation,
  listedVouchers,
  pageHolding,
  pageOfGroups,
} from '@/accounting/screen/vouchers/voucherGroups';
import type { VoucherListState } from '@/accounting/screen/vouchers/voucherListState';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';

/** A hook of its own, so that a change of page or selection doesn't group the vouchers again. */
function useGroups(listed: ComprobanteContable[], state: VoucherListState) {
  const { statusFilter, typeFilter } = state;
  const search = useDeferredValue(state.search);
  const filtered = filterVouchers(listed, { search, statusFilter, typeFilter });
  return { count: filtered.length, groups: groupVouchersByOperation(listed, filtered) };
}

/** The page that the filters give, and the voucher whose detail shows. */
export function useVoucherPage(vouchers: ComprobanteContable[], state: VoucherListState) {
  const { selectedId, awaitsSelected, runningId, set } = state;
  const listed = listedVouchers(vouchers);
  const { count, groups } = useGroups(listed, state);
  const awaitedPage = awaitsSelected ? pageHolding(groups, selectedId) : undefined;
  const shown = pageOfGroups(groups, awaitedPage ?? state.page);

  const onPage = shown.rows.flatMap(({ comprobantes }) => comprobantes);
  const isHeld = runningId !== '' || awaitsSelected || onPage.some(({ id }) => id === selectedId);
  const selected = (isHeld ? undefined : onPage[0]) ?? listed.find(({ id }) => id === selectedId);

  // What shows becomes the state, so that a voucher that arrives later doesn't take the selection.
  const shownId = selected?.id ?? selectedId;
  const { page } = shown;
  const isSettled = shownId === selectedId && page === state.page && awaitedPage === undefined;
  useEffect(() => {
    if (!isSettled)
      set({ selectedId: shownId, page, awaitsSelected: awaitsSelected && !awaitedPage });
  }, [isSettled, shownId, page, awaitsSelected, awaitedPage, set]);

  return { listed, count, shown, selected };
}
