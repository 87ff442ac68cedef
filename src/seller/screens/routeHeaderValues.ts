import { useIsAwaited } from '@/controls/app/awaitedLists';
import { formatDay } from '@/core/formatting/dateFormats';
import type { SellerController, SellerControllerInput } from '@/seller/controller/sellerController';

/** Until then the day's sales read 0, which must not reach the record that supervisors see. */
export function useAreSalesKnown({ vendorDataIndex }: SellerControllerInput): boolean {
  const isAwaited = useIsAwaited('orders', 'visits');
  return vendorDataIndex !== null && !isAwaited;
}

export function advanceDateLabel(controller: SellerController): string {
  const { advanceRangeStart: start, advanceRangeEnd: end, isAdvanceRange } = controller;
  return (isAdvanceRange ? [start, end] : [start]).map((day) => formatDay(day) || day).join(' - ');
}
