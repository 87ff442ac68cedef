import { toLocalNoon } from '@/core/calendar/calendarDates';
import { readOnce } from '@/core/functions/readOnce';
import { rememberForList } from '@/core/lists/rememberForList';
import { isGoneUnderEitherName } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { toTrimmedText } from '@/core/text/trimmedText';
import { DAY_MILLIS } from '@/intelligence/shared/figures';

const CALENDAR_DATE = /^\d{4}-\d{2}-\d{2}(?=T|$)/;

/** Milliseconds since 1970, a calendar date at 12:00 local time whatever follows it; null when it can't be read. */
export const readRotationDate = readOnce((dateText: string): number | null => {
  const text = dateText.trim();
  const day = CALENDAR_DATE.exec(text)?.[0];
  const millis = day ? toLocalNoon(day).getTime() : Date.parse(text);
  return Number.isNaN(millis) ? null : millis;
});

/** Whole days, at least 0. */
export const wholeDaysBetween = (from: number, to: number): number =>
  Math.max(0, Math.floor((to - from) / DAY_MILLIS));

/** Null when the text can't be read. */
export function getDaysSince(dateText: string, now: number): number | null {
  const date = readRotationDate(dateText);
  return date === null ? null : wholeDaysBetween(date, now);
}

/** A later date counts too. */
export function isWithinDays(dateText: string, days: number, now: number): boolean {
  const date = readRotationDate(dateText);
  return date !== null && date >= now - days * DAY_MILLIS;
}

/** Hundreds of thousands of lines share a few thousand SKUs. */
export const skuKeyOf = readOnce<string, string>(normalizeSkuKey);

/** Those that name a client and aren't void. */
export const countedOrdersOf = rememberForList((orders: readonly Pedido[]) =>
  orders.filter((order) => toTrimmedText(order.clienteId) && !isGoneUnderEitherName(order)),
);
