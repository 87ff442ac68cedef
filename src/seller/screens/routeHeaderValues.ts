import { formatDay } from '@/core/formatting/dateFormats';
import type { SellerController, SellerControllerInput } from '@/seller/controller/sellerController';

/** Until then the day's sales read 0, which must not reach the record that supervisors see. */
export const areSalesKnown = (input: SellerControllerInput): boolean =>
  input.vendorDataIndex !== null && !input.isLoadingHistorial;

export function advanceDateLabel(controller: SellerController): string {
  const { advanceRangeStart: start, advanceRangeEnd: end, isAdvanceRange } = controller;
  return (isAdvanceRange ? [start, end] : [start]).map((day) => formatDay(day) || day).join(' - ');
}
