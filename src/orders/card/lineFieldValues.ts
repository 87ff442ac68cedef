import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import { isReturnLine } from '@/orders/card/orderLineRules';

/** Points that part thousands: "12.500" is what a Colombian writes for 12500. */
const GROUPED = /^-?[1-9]\d{0,2}(\.\d{3})+(,\d*)?$/;

/** What was typed, with a comma or a point before the decimals; 0 for what is no number. */
export function readTypedNumber(text: string): number {
  const plain = GROUPED.test(text) ? text.replaceAll('.', '') : text;
  return toFiniteNumber(plain.replace(',', '.'));
}

/** The number as it stands in a field. */
export const writeFieldNumber = (value: number) => String(value).replace('.', ',');

/** "07" is 7, and "-05" is -5. */
export const dropLeadingZeros = (text: string) => text.replace(/^(-?)0+(?=\d)/, '$1');

/** Only an administrator may go below zero. */
export const limitUnits = (units: number, isAdminEditMode: boolean) =>
  isAdminEditMode ? units : Math.max(units, 0);

export const limitDiscount = (percent: number) => Math.min(Math.max(percent, 0), 100);

/** Fields show a return's price without its sign. */
export function limitPrice(price: number, line: Pick<ItemPedido, 'tag'>): number {
  if (price <= 0) return 0;
  return isReturnLine(line) ? -price : price;
}
