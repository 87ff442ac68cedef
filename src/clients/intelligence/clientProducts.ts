import { rememberForList } from '@/core/lists/rememberForList';
import { mapChunksWithYields } from '@/core/lists/slicedWork';
import { getLineUnits, isAnnulledOrDeleted, isReturn } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { ClientOrders } from './clientOrders';

export interface FavouriteProduct {
  sku: string;
  nombre: string;
  /** Units. */
  qty: number;
  /** Pesos at list prices, before discounts. */
  total: number;
  /** Number of order lines. */
  pedidos: number;
  presentacion?: string;
}

export interface SuggestedProduct {
  sku: string;
  nombre: string;
  /** Number of other clients' order lines. */
  cnt: number;
}

/** Favourites whose buyers tell what else to offer. */
const TOP_FAVOURITES = 5;
const MAX_SUGGESTIONS = 6;
/** Orders looked at in one go: a few milliseconds on a phone. */
const SLICE = 2000;

/** A whole number as the language orders keys: before all other texts, in rising order. */
const isIndex = (sku: string) => /^(?:0|[1-9]\d{0,9})$/.test(sku) && Number(sku) < 2 ** 32 - 1;

/** Highest rank first. Of equal ranks whole-number SKUs come first, then those met first. */
function ranked<T extends { sku: string }>(rows: Iterable<T>, rankOf: (row: T) => number): T[] {
  const all = [...rows];
  const numbered = all.filter(({ sku }) => isIndex(sku));
  const named = all.filter(({ sku }) => !isIndex(sku));
  return [...numbered.sort((a, b) => Number(a.sku) - Number(b.sku)), ...named].sort(
    (a, b) => rankOf(b) - rankOf(a),
  );
}

const linesOf = ({ items }: Pedido): readonly ItemPedido[] => items ?? [];

/** Imported lines may hold a number. */
const skuOf = ({ sku }: ItemPedido) => String(sku ?? '');

/** A return is a line of its own and no purchase. */
export const boughtUnits = (line: ItemPedido) => (isReturn(line) ? 0 : getLineUnits(line));

const presentations = rememberForList(
  (catalogue: readonly Producto[]) =>
    new Map(catalogue.map(({ sku, presentacion }) => [sku, presentacion])),
);

/** What the client buys, most units first. */
export function favouriteProducts(
  orders: ClientOrders,
  catalogue: readonly Producto[],
): FavouriteProduct[] {
  const rows = new Map<string, FavouriteProduct>();
  for (const line of orders.flatMap(linesOf)) {
    const sku = skuOf(line);
    const units = boughtUnits(line);
    const amount = getLineUnits(line) * (Number(line.precio) || 0);
    const row = rows.get(sku);
    if (row) {
      row.qty += units;
      row.total += amount;
      row.pedidos += 1;
      continue;
    }
    rows.set(sku, {
      sku,
      nombre: line.nombre,
      qty: units,
      total: amount,
      pedidos: 1,
      presentacion: line.presentacion || presentations(catalogue).get(sku),
    });
  }
  return ranked(rows.values(), ({ qty }) => qty);
}

/**
 * What others order together with the client's first favourites, and this client doesn't buy. Every order has to be
 * looked at, so the work goes on in slices.
 */
export async function suggestProducts(
  allOrders: readonly Pedido[],
  clientCode: string,
  favourites: readonly FavouriteProduct[],
): Promise<SuggestedProduct[]> {
  if (!favourites.length) return [];
  const owned = new Set(favourites.map(({ sku }) => sku));
  const top = new Set(favourites.slice(0, TOP_FAVOURITES).map(({ sku }) => sku));
  const rows = new Map<string, SuggestedProduct>();

  const count = (order: Pedido) => {
    if (order.clienteId === clientCode || isAnnulledOrDeleted(order)) return;
    const lines = linesOf(order);
    if (!lines.some((line) => top.has(skuOf(line)))) return;
    for (const line of lines) {
      const sku = skuOf(line);
      if (owned.has(sku)) continue;
      const row = rows.get(sku);
      if (row) row.cnt += 1;
      else rows.set(sku, { sku, nombre: line.nombre, cnt: 1 });
    }
  };
  await mapChunksWithYields(
    allOrders,
    (slice) => {
      for (const order of slice) count(order);
      return [];
    },
    SLICE,
  );
  return ranked(rows.values(), ({ cnt }) => cnt).slice(0, MAX_SUGGESTIONS);
}
