/*
 * Reads a client's buying habits from the dates and totals of their orders: recent sum, trend,
 * usual gap, expected next purchase and the alerts drawn from these. `readRhythm` works out the
 * figures first and hands them to `alertsOf`, so both rest on the same numbers. The clock isn't
 * read here; the caller passes `now` in milliseconds, and both four-week windows are measured back
 * from it.
 */
import { readTimestampMillis } from '@/core/time/timestamps';
import type { ClientOrders } from './clientOrders';

const DAY = 86_400_000;
/** The last four weeks, and the four before them. */
export const FOUR_WEEKS = 28 * DAY;

/** Stands for a client that never bought. */
export const NEVER = 999;

export type AlertKind = 'danger' | 'warning' | 'info' | 'success';

export interface ClientAlert {
  kind: AlertKind;
  text: string;
  icon: 'inactive' | 'warning' | 'calendar' | 'rising' | 'falling' | 'star';
}

/** Amounts in pesos. */
export interface ClientRhythm {
  total4sem: number;
  /** Days between two orders; 0 when there is only one, or all are of one day. */
  frecuenciaPromedio: number;
  diasSinCompra: number;
  /** Percent against the four weeks before. */
  tend: number;
  /** ISO instant, UTC. */
  proximaCompra: string | null;
  comprasSem: number;
  alertas: ClientAlert[];
}

/** Whole days since the order date; 999 without one that can be read. */
export function daysSince(orderDate: string | undefined, now: number): number {
  const bought = readTimestampMillis(orderDate);
  return bought ? Math.trunc((now - bought) / DAY) : NEVER;
}

/**
 * Mean gap in whole days: the span from first to last date divided by the number of gaps, which
 * equals the average of the single gaps. Orders on days 0, 3 and 10 give 10 / 2 = 5.
 */
function averageGap(orders: ClientOrders): number {
  const dates = orders
    .map(({ fecha }) => readTimestampMillis(fecha))
    .filter(Boolean)
    .sort((a, b) => a - b);
  const [first, last] = [dates[0], dates.at(-1)];
  if (first === undefined || last === undefined || dates.length < 2) return 0;
  return Math.round((last - first) / DAY / (dates.length - 1));
}

/** Pesos ordered from one moment on and before another. */
export function orderedBetween(orders: ClientOrders, from: number, until = Infinity): number {
  let sum = 0;
  for (const { fecha, total } of orders) {
    const date = readTimestampMillis(fecha);
    // `from` belongs to the range and `until` doesn't, so an order exactly four weeks old counts
    // in the recent window and not in the one before.
    if (date >= from && date < until) sum += Number(total) || 0;
  }
  return sum;
}

/** `orders` newest first. */
export function readRhythm(orders: ClientOrders, now: number): ClientRhythm | null {
  const [newest] = orders;
  if (!newest) return null;
  const total4sem = orderedBetween(orders, now - FOUR_WEEKS);
  const before = orderedBetween(orders, now - 2 * FOUR_WEEKS, now - FOUR_WEEKS);
  // With nothing ordered in the earlier window `tend` is 0, as there is no base to divide by. 150
  // after 200 gives (150 - 200) / 200, so -25.
  const rhythm = {
    total4sem,
    frecuenciaPromedio: averageGap(orders),
    diasSinCompra: daysSince(newest.fecha, now),
    tend: before > 0 ? Math.round(((total4sem - before) / before) * 100) : 0,
    comprasSem: Math.round(total4sem / 4),
  };
  const lastBought = readTimestampMillis(newest.fecha);
  return {
    ...rhythm,
    proximaCompra:
      rhythm.frecuenciaPromedio > 0 && lastBought
        ? new Date(lastBought + rhythm.frecuenciaPromedio * DAY).toISOString()
        : null,
    alertas: alertsOf(rhythm, orders.length),
  };
}

function alertsOf(
  {
    diasSinCompra: days,
    frecuenciaPromedio: frequency,
    tend,
  }: Pick<ClientRhythm, 'diasSinCompra' | 'frecuenciaPromedio' | 'tend'>,
  orderCount: number,
): ClientAlert[] {
  const alerts: ClientAlert[] = [];
  const add = (kind: AlertKind, icon: ClientAlert['icon'], text: string) =>
    alerts.push({ kind, icon, text });

  if (days > 60) add('danger', 'inactive', `Cliente inactivo - ${days} dias sin comprar`);
  else if (days > 30) add('warning', 'warning', `${days} dias sin comprar - Hacer seguimiento`);
  // Independent of the check above, so one client can get both alerts. With a habit of 10 days
  // this one starts on day 16, as 15 isn't more than 1.5 * 10.
  if (frequency > 0 && days > 1.5 * frequency) {
    add('warning', 'calendar', `Compra atrasada - Frecuencia habitual: cada ${frequency} dias`);
  }
  if (tend >= 20) add('success', 'rising', `Tendencia positiva: +${tend}% vs mes anterior`);
  else if (tend <= -30) {
    add('info', 'falling', `Compras bajaron ${Math.abs(tend)}% vs mes anterior`);
  }
  if (orderCount >= 10) {
    add('success', 'star', `Cliente frecuente - ${orderCount} pedidos realizados`);
  }
  return alerts;
}
