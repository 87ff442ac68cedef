import { formatDay } from '@/core/formatting/dateFormats';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { readOnce } from '@/core/functions/readOnce';
import { forEachInSlices } from '@/core/lists/slicedWork';
import { getLineUnits, isAnnulled } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readTimestampMillis } from '@/core/time/timestamps';

export interface StockOutReference {
  /** DD/MM/YYYY. */
  label: string;
  millis: number;
}

/** A product that is out of stock or will be within five days. */
export interface InventoryAlert {
  sku: string;
  nombre: string;
  /** Never negative. */
  stock: number;
  coberturaDias: number;
  agotadoReferencia?: StockOutReference;
  /** Where the reference date comes from: the moment itself, the product's last change or its last sale. */
  agotadoReferenciaTipo?: 'exacta' | 'actualizacion' | 'ultimaVenta';
}

/** A stock that lasts this many days or fewer is alerted. */
export const CRITICAL_COVERAGE_DAYS = 5;

const DAY = 86_400_000;
/** A shorter history is spread over this many days. */
const LEAST_HISTORY_DAYS = 30;
const CALENDAR_DATE = /^\d{4}-\d{2}-\d{2}$/;
const BOGOTA_DAY = {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  timeZone: 'America/Bogota',
} as const;
const spanish = new Intl.Collator('es');

/** 0 when it can't be read. A calendar date stands for 12:00 UTC, which is that same day in Bogotá. */
function readMillis(value: unknown): number {
  const text = typeof value === 'string' ? value.trim() : '';
  return readTimestampMillis(CALENDAR_DATE.test(text) ? `${text}T12:00:00Z` : value);
}

interface ProductSales {
  units: number;
  /** Milliseconds; 0 without a dated order. */
  lastSale: number;
}

export interface SalesHistory {
  bySku: ReadonlyMap<string, ProductSales>;
  /** From the first order to the last. */
  days: number;
}

export async function readSalesHistory(
  orders: readonly Pedido[],
  signal: AbortSignal,
): Promise<SalesHistory> {
  const bySku = new Map<string, ProductSales>();
  const salesOf = readOnce((sku: string) => {
    const key = normalizeSkuKey(sku);
    const sales = bySku.get(key) ?? { units: 0, lastSale: 0 };
    bySku.set(key, sales);
    return sales;
  });
  const readDay = readOnce(readMillis);
  let first = Number.POSITIVE_INFINITY;
  let last = 0;

  const count = (order: Pedido) => {
    if (isAnnulled(order)) return;
    const millis =
      readDay(order.fecha) || readMillis(order.createdAt) || readMillis(order.updatedAt);
    if (millis) {
      first = Math.min(first, millis);
      last = Math.max(last, millis);
    }
    for (const line of order.items ?? []) {
      const sales = salesOf(line.sku);
      sales.units += Math.max(0, getLineUnits(line));
      if (millis > sales.lastSale) sales.lastSale = millis;
    }
  };
  await forEachInSlices(orders, count, signal);
  return { bySku, days: Math.max(LEAST_HISTORY_DAYS, (last - first) / DAY) };
}

function referenceOf(
  product: Producto,
  lastSale: number,
): Pick<InventoryAlert, 'agotadoReferencia' | 'agotadoReferenciaTipo'> {
  const candidates = [
    ['exacta', readMillis(product.stockAgotadoAt) || readMillis(product.fechaAgotado)],
    ['actualizacion', readMillis(product.updatedAt)],
    ['ultimaVenta', lastSale],
  ] as const;
  const [kind, millis] = candidates.find(([, moment]) => moment) ?? [];
  if (!millis) return {};
  return {
    agotadoReferencia: { label: formatDay(millis, BOGOTA_DAY), millis },
    agotadoReferenciaTipo: kind,
  };
}

/** The most urgent first. */
export function findInventoryAlerts(
  catalogo: readonly Producto[],
  { bySku, days }: SalesHistory,
): InventoryAlert[] {
  const alerts: InventoryAlert[] = [];
  for (const product of catalogo) {
    const sku = product.sku?.trim();
    const stock = Math.max(0, Number(product.stock_disponible));
    if (!sku || !Number.isFinite(stock)) continue;
    const { units = 0, lastSale = 0 } = bySku.get(normalizeSkuKey(sku)) ?? {};
    // One division, so that exactly five days don't come out as a little more.
    const coberturaDias = stock === 0 ? 0 : (stock * days) / units;
    if (coberturaDias > CRITICAL_COVERAGE_DAYS + 1e-9) continue;
    const nombre = product.nombre?.trim() || 'Producto sin nombre';
    alerts.push({ sku, nombre, stock, coberturaDias, ...referenceOf(product, lastSale) });
  }
  return alerts.sort(
    (a, b) => a.coberturaDias - b.coberturaDias || spanish.compare(a.nombre, b.nombre),
  );
}

export function coverageText(days: number): string {
  if (!Number.isFinite(days) || days < 0) return 'sin estimación';
  if (days > 0 && days < 1) return 'menos de 1 día';
  const rounded = Math.round(days * 10) / 10;
  return `${formatDecimal(rounded)} ${rounded === 1 ? 'día' : 'días'}`;
}
