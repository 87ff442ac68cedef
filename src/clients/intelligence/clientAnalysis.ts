/*
 * Derives what the client page shows from the full order list. It first picks out the client's own
 * orders, then takes favourites, totals and rhythm from that one list, so the parts agree on which
 * orders count. No state is kept, and the caller passes in the current moment.
 */
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { type ClientOrders, ordersOfClient } from './clientOrders';
import { boughtUnits, type FavouriteProduct, favouriteProducts } from './clientProducts';
import { type ClientRhythm, readRhythm } from './clientRhythm';

/** Amounts in pesos. */
export interface ClientSummary {
  totalCompras: number;
  totalPedidos: number;
  totalUnidades: number;
  ticketPromedio: number;
  productosUnicos: number;
  /** The newest order's date as stored. */
  ultimaCompra: string | undefined;
}

export interface ClientAnalysis {
  orders: ClientOrders;
  summary: ClientSummary;
  /** Null for a client that never bought. */
  rhythm: ClientRhythm | null;
  favourites: FavouriteProduct[];
}

/**
 * Returned lines add nothing, so an order of returns alone gives 0, as does one without items.
 */
export const orderUnits = ({ items }: Pedido) =>
  (items ?? []).reduce((units, line) => units + boughtUnits(line), 0);

/** All that a client's own orders tell at that moment. */
export function analyseClient(
  clientCode: string,
  allOrders: readonly Pedido[],
  catalogue: readonly Producto[],
  now: Date,
): ClientAnalysis {
  // The last purchase below is the first element's date, which relies on newest-first order.
  const orders = ordersOfClient(allOrders, clientCode);
  const favourites = favouriteProducts(orders, catalogue);
  // A missing or unreadable total counts as 0; a single NaN would spoil the whole sum.
  const totalCompras = orders.reduce((sum, { total }) => sum + (Number(total) || 0), 0);
  return {
    orders,
    summary: {
      totalCompras,
      totalPedidos: orders.length,
      totalUnidades: orders.reduce((units, order) => units + orderUnits(order), 0),
      ticketPromedio: orders.length ? totalCompras / orders.length : 0,
      productosUnicos: favourites.length,
      ultimaCompra: orders[0]?.fecha,
    },
    rhythm: readRhythm(orders, now.getTime()),
    favourites,
  };
}
