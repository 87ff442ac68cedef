/*
 * Sums up orders, entered one at a time, as units per SKU before and within a cycle, and adds up
 * the cycle's pesos. The caller receives the result together with the function that fills it, so
 * the figures are complete only after the last order. Days are compared as text, which works
 * because YYYY-MM-DD sorts by date.
 */
import { toISODateString } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { isAnnulled, unitsByQtyUnlessZero } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { soldLines } from '@/intelligence/soldLines';

/** Days are YYYY-MM-DD, "" for none. */
export interface SkuHistory {
  unitsBefore: number;
  unitsInCycle: number;
  /** Of the sales before the cycle. */
  firstSaleDay: string;
  lastSaleDay: string;
}

export interface SalesHistory {
  /** By SKU key. */
  bySku: ReadonlyMap<string, SkuHistory>;
  /** Pesos ordered in the cycle. */
  totalRealMonthGlobal: number;
}

export const NEVER_SOLD: Readonly<SkuHistory> = {
  unitsBefore: 0,
  unitsInCycle: 0,
  firstSaleDay: '',
  lastSaleDay: '',
};

/** An empty history that takes one order after another. One without a readable day counts as before the cycle. */
export function startSalesHistory(cycleStart: string, cycleEnd: string) {
  const bySku = new Map<string, SkuHistory>();
  const historyOf = readOnce((sku: string) => {
    const key = normalizeSkuKey(sku);
    // Entering orders changes this object, so each key needs its own copy; otherwise products
    // would add to one shared history.
    const history = bySku.get(key) ?? { ...NEVER_SOLD };
    // Lines without a usable SKU reach no product's history.
    if (key) bySku.set(key, history);
    return history;
  });
  const isVoid = readOnce((estado: Pedido['estado']) => isAnnulled({ estado }));
  const dayOf = readOnce(toISODateString);
  const sales: SalesHistory = { bySku, totalRealMonthGlobal: 0 };

  const enter = (order: Pedido) => {
    if (isVoid(order.estado)) return;
    const day = dayOf(order.fecha);
    const isBefore = day < cycleStart;
    // An order after the cycle's end is neither before nor in it: it adds no units or pesos, yet
    // still moves the last sale day.
    const isInCycle = !isBefore && day <= cycleEnd;
    if (isInCycle) sales.totalRealMonthGlobal += toFiniteNumber(order.total);
    for (const line of soldLines(order)) {
      const history = historyOf(line.sku);
      const units = unitsByQtyUnlessZero(line);
      if (day > history.lastSaleDay) history.lastSaleDay = day;
      if (isInCycle) history.unitsInCycle += units;
      if (!isBefore) continue;
      history.unitsBefore += units;
      if (day && (!history.firstSaleDay || day < history.firstSaleDay)) history.firstSaleDay = day;
    }
  };
  return { sales, enter };
}
