import type { Cliente } from '@/core/records/cliente';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import { isNoSaleVisit, visitClientCode } from '@/seller/identity/visitRecord';
import type { IndexedOrder } from '@/seller/index/vendorDataIndex';

/** Pesos by every identifier of the clients with an order on that day; voided orders don't count. */
export function salesByClient(orders: readonly IndexedOrder[], date: string): Map<string, number> {
  const sales = new Map<string, number>();
  for (const order of orders) {
    if (order.date !== date || order.status === 'ANULADO') continue;
    for (const key of new Set([order.clientId, ...order.clientIdentifiers].filter(Boolean))) {
      sales.set(key, (sales.get(key) ?? 0) + order.total);
    }
  }
  return sales;
}

export interface ClientDaySources {
  clientId: string;
  client: Cliente;
  /** `YYYY-MM-DD`. */
  date: string;
  /** The day's sales of this seller and of all. */
  ownSales: ReadonlyMap<string, number>;
  allSales: ReadonlyMap<string, number>;
  completedVisits: readonly VisitaCliente[];
}

/** What has happened at the selected client's on the working date. */
export function readClientDay({ clientId, client, date, ...day }: ClientDaySources) {
  const keys = clientId
    ? [clientId, client.id, client.codigo].filter(Boolean).map(normalizeClientKey)
    : [];
  const visits = day.completedVisits.filter((visit) =>
    keys.includes(normalizeClientKey(visitClientCode(visit))),
  );
  const isMarkedWithoutSale =
    normalizeClientKey(client.last_order_status) === 'SIN VENTA' &&
    toTrimmedText(client.last_order_date).slice(0, 10) === date;
  return {
    isVisited: visits.length > 0 || keys.some((key) => (day.ownSales.get(key) ?? 0) > 0),
    hasOrder: keys.some((key) => day.allSales.has(key)),
    hasNoSale: visits.some(isNoSaleVisit) || isMarkedWithoutSale,
  };
}
