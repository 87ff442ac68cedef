import { type RefObject, useState } from 'react';
import {
  createHistoricalList,
  createSortedMerge,
  restoreTimestamps,
} from '@/core/history/historicalList';
import {
  getOrderSortMillis,
  type HistoricalChange,
  type HistoricalDocument,
  type HistoricalDocuments,
  normalizeHistoricalOrder,
} from '@/core/history/historicalRecords';
import type { KeyedChange } from '@/core/lists/reconcileSortedList';
import { mapChunksWithYields, mapWithYields, sortByTimeDescChunked } from '@/core/lists/slicedWork';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { getOrderVersion, type Pedido } from '@/core/records/orderRecord';

/**
 * Shows an order that was just saved until its stored version comes; `version` in milliseconds, as the server answered.
 * Nothing is written.
 */
export type ShowSavedOrder = (order: Pedido, version: number) => void;

/** Gives the records their readable names; must return as many records as it receives. */
export type OrderTransform = (orders: Pedido[]) => Pedido[];

/** Every operation that changes the list returns the list it published. */
export interface OrdersStore {
  /** Newest first. */
  pedidos: Pedido[];
  /** Always the newest list, also while the screens still show the one before. */
  referenciaPedidos: RefObject<Pedido[]>;
  establecerPedidos(next: (current: Pedido[]) => Pedido[]): void;
  restaurarPedidosDesdeCache(list: Pedido[]): Pedido[];
  aplicarDocumentosPedidos(
    documents: HistoricalDocuments,
    transform: OrderTransform,
  ): Promise<Pedido[]>;
  aplicarCambiosPedidos(changes: HistoricalChange[], transform: OrderTransform): Pedido[];
  obtenerPedidoPorIdLocal(id: string): Pedido | undefined;
  mostrarPedidoGuardado(...saved: Parameters<ShowSavedOrder>): Pedido[];
  eliminarPedidosLocales(ids: readonly string[]): Pedido[];
}

const toOrder = ({ id, data }: HistoricalDocument): Pedido =>
  normalizeHistoricalOrder({ ...data, id });

async function loadOrders(
  documents: HistoricalDocuments,
  transform: OrderTransform,
): Promise<Pedido[]> {
  const orders = await mapWithYields(await documents, toOrder);
  return sortByTimeDescChunked(await mapChunksWithYields(orders, transform), getOrderSortMillis);
}

function createOrdersStore(show: (orders: Pedido[]) => void): Omit<OrdersStore, 'pedidos'> {
  const { merge, find } = createSortedMerge(getOrderSortMillis);
  const list = createHistoricalList<Pedido>(show, merge);
  return {
    referenciaPedidos: list.reference,
    establecerPedidos(next) {
      list.publish(next(list.reference.current), 'now');
    },
    restaurarPedidosDesdeCache: (orders) =>
      list.publish(sortNewestFirst(restoreTimestamps(orders), getOrderSortMillis), 'soon'),
    aplicarDocumentosPedidos: (documents, transform) =>
      list.replaceWith(loadOrders(documents, transform)),
    aplicarCambiosPedidos(changes, transform) {
      const kept = changes.filter(({ type }) => type !== 'removed');
      const orders = transform(kept.map(toOrder));
      if (orders.length !== kept.length) {
        throw new Error(
          'La transformación incremental de pedidos alteró la cantidad de documentos.',
        );
      }
      let next = 0;
      return list.apply(
        changes.map(
          ({ id, type }): KeyedChange<Pedido> =>
            type === 'removed' ? { id, type } : { id, type, value: orders[next++] },
        ),
        'now',
      );
    },
    obtenerPedidoPorIdLocal: (id) => find(list.reference.current, id),
    mostrarPedidoGuardado(order, version) {
      const { id } = order;
      const held = find(list.reference.current, id);
      if (held && getOrderVersion(held) >= version) return list.reference.current;
      const updatedAt = new Date(version).toISOString();
      const data = { ...order, createdAt: order.createdAt ?? updatedAt, updatedAt };
      return list.apply([{ id, type: 'modified', value: toOrder({ id, data }) }], 'now');
    },
    eliminarPedidosLocales: (ids) =>
      list.apply(
        ids.map((id) => ({ id, type: 'removed' })),
        'now',
      ),
  };
}

export function useOrdersStore(): OrdersStore {
  const [pedidos, showOrders] = useState<Pedido[]>([]);
  const [store] = useState(() => createOrdersStore(showOrders));
  return { ...store, pedidos };
}
