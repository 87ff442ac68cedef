/*
 * Estimates how fast a product sells, how long its stock lasts and when to buy again, and words
 * the alerts that follow. Units sold, spread over the months that the orders span, give a monthly
 * rate from which the other figures derive. The recent trend and the idle time come from the
 * movements instead. Each alert function then reads the finished figures and returns one alert or
 * null.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import { unitsByQtyUnlessZero } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { DAY_MILLIS, toOneDecimal, totalOf } from '@/intelligence/shared/figures';
import { soldLines } from '@/intelligence/soldLines';
import type { KardexMovement } from '../kardex/productMovements';
import { getMoment, ordersWithSku } from '../scope/salesOrders';

export interface ProductAlert {
  /** Kind. */
  t: 'danger' | 'warning' | 'info' | 'success';
  /** Text. */
  m: string;
  /** Icon. */
  i: 'XCircle' | 'Alert' | 'ShoppingBag' | 'TrendUp' | 'TrendDown' | 'Moon';
}

export interface ProductForecast {
  /** Units a week. */
  vSem: number;
  /** Units a day. */
  vDia: number;
  /** Days that the stock lasts; `ENDLESS_DAYS` without sales. */
  dias: number;
  /** When the stock runs out; null without sales. */
  fechaAg: Date | null;
  /** Percent by which the last four weeks lie above an average month. */
  tend: number;
  /** Units at which to buy again. */
  reorden: number;
  /** Units to buy. */
  sugerido: number;
  alertas: ProductAlert[];
  stock: number;
}

/**
 * Lies above `LOW_DAYS`, so a product without sales raises no alert of low stock.
 */
export const ENDLESS_DAYS = 999;
export const URGENT_DAYS = 5;
const LOW_DAYS = 15;
const NOTABLE_TREND = 20;
const RECENT_DAYS = 28;
const IDLE_DAYS = 30;

/** From the first order to the last, whatever they hold; at least 1. */
const monthsSpanned = rememberForList((orders: readonly Pedido[]) => {
  // Undated orders don't move these bounds. With no dated order they stay infinite, the difference
  // is minus infinity, and the result is still 1.
  let first = Number.POSITIVE_INFINITY;
  let last = Number.NEGATIVE_INFINITY;
  for (const { fecha } of orders) {
    const moment = getMoment(fecha);
    if (moment === null) continue;
    first = Math.min(first, moment);
    last = Math.max(last, moment);
  }
  return Math.max(1, (last - first) / DAY_MILLIS / 30);
});

type Outlook = Omit<ProductForecast, 'alertas'>;

function stockAlert({ stock, dias, fechaAg }: Outlook): ProductAlert | null {
  // Negative stock with sales passes on to the next check: at -2 units and 20 a month it reads
  // "Quedan -3 dias". Without sales there is no date, so it ends here.
  if (stock === 0 || (stock < 0 && !fechaAg)) {
    return { t: 'danger', m: `AGOTADO - Stock en ${stock}`, i: 'XCircle' };
  }
  if (dias <= URGENT_DAYS) {
    return { t: 'danger', m: `URGENTE - Quedan ${dias} dias de inventario`, i: 'Alert' };
  }
  if (dias > LOW_DAYS) return null;
  return { t: 'warning', m: `Alerta - Inventario bajo (${dias} dias)`, i: 'Alert' };
}

function reorderAlert({ stock, reorden }: Outlook): ProductAlert | null {
  // Stock of zero or less is left to `stockAlert`.
  if (stock <= 0 || stock > reorden) return null;
  return { t: 'warning', m: `Alcanzo punto de reorden (${reorden} uds)`, i: 'ShoppingBag' };
}

function trendAlert({ tend }: Outlook): ProductAlert | null {
  // Both bounds are inclusive: 20 and -20 give an alert, 19 and -19 none.
  if (tend >= NOTABLE_TREND) {
    return { t: 'success', m: `Ventas aceleradas: +${tend}% vs promedio histórico`, i: 'TrendUp' };
  }
  if (tend > -NOTABLE_TREND) return null;
  return { t: 'info', m: `Ventas lentas: ${tend}% vs promedio histórico`, i: 'TrendDown' };
}

function idleAlert(lastSale: number | null, now: number): ProductAlert | null {
  // No dated sale counts as 0 days, hence no alert. Thirty full days are still quiet, 31 are not.
  const days = lastSale === null ? 0 : Math.floor((now - lastSale) / DAY_MILLIS);
  return days > IDLE_DAYS ? { t: 'info', m: `Sin ventas hace ${days} dias`, i: 'Moon' } : null;
}

/** `movements` newest first; `now` in milliseconds since 1970. */
export function computeProductForecast(
  { sku, stock }: { sku: string; stock: number },
  validOrders: readonly Pedido[],
  movements: readonly KardexMovement[],
  now: number,
): ProductForecast {
  // Undated orders add their units here although they don't widen the span.
  const units = totalOf(ordersWithSku(validOrders, sku), (order) =>
    totalOf(soldLines(order), (line) => (line.sku === sku ? unitsByQtyUnlessZero(line) : 0)),
  );
  const monthly = units / monthsSpanned(validOrders);
  const daily = monthly / 30;
  const sells = daily > 0;
  const sales = movements.filter(({ tipo }) => tipo === 'SALIDA');
  // An unreadable date counts as 1970 and so falls outside the last 28 days.
  const recentUnits = totalOf(sales, ({ fecha, cantidad }) =>
    (getMoment(fecha) ?? 0) >= now - RECENT_DAYS * DAY_MILLIS ? cantidad : 0,
  );
  // Sixty units over 90 days make 20 a month; a stock of 10 then lasts 10 / (20 / 30) = 15 days,
  // and 10 more units are suggested.
  const dias = sells ? Math.round(stock / daily) : ENDLESS_DAYS;
  const reorden = Math.ceil(monthly);
  const outlook: Outlook = {
    vSem: toOneDecimal(monthly / 4),
    vDia: toOneDecimal(daily),
    dias,
    fechaAg: sells ? new Date(now + dias * DAY_MILLIS) : null,
    tend: sells ? Math.round(((recentUnits - monthly) / monthly) * 100) : 0,
    reorden,
    sugerido: Math.max(0, reorden - stock),
    stock,
  };
  // This order is the order on screen. The first sale is the latest only because `movements` come
  // newest first.
  const alerts = [
    stockAlert(outlook),
    reorderAlert(outlook),
    trendAlert(outlook),
    idleAlert(getMoment(sales[0]?.fecha), now),
  ];
  return { ...outlook, alertas: alerts.filter((alert) => alert !== null) };
}
