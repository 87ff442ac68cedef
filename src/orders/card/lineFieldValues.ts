import type { ItemPedido } from '@/core/records/orderRecord';
import { isReturnLine } from '@/orders/card/orderLineRules';

/** Only an administrator may go below zero. */
export const limitUnits = (units: number, isAdminEditMode: boolean) =>
  isAdminEditMode ? units : Math.max(units, 0);

export const limitDiscount = (percent: number) => Math.min(Math.max(percent, 0), 100);

/** Fields show a return's price without its sign. */
export function limitPrice(price: number, line: Pick<ItemPedido, 'tag'>): number {
  if (price <= 0) return 0;
  return isReturnLine(line) ? -price : price;
}
