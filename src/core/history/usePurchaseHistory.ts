import { startTransition, useEffect, useRef, useState } from 'react';
import type { PurchaseHistoryRow } from '@/core/history/historicalRecords';
import { mapChunksWithYields } from '@/core/lists/slicedWork';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';

const ORDERS_A_SLICE = 100;

type RowsOfOrder = PurchaseHistoryRow[];

const NO_ROWS: PurchaseHistoryRow[] = [];

/** Gives an order the rows it had before while its client, its day and its list of items are the same. */
function createRowBuilder(): (order: Pedido) => RowsOfOrder {
  const known = new WeakMap<ItemPedido[], { client: string; day: string; rows: RowsOfOrder }>();
  return ({ clienteId: client, fecha: day = '', items }) => {
    const earlier = known.get(items);
    if (earlier?.client === client && earlier.day === day) return earlier.rows;
    const rows = items.map(({ sku, qty, unidades }) => ({
      cliente_id: client,
      sku,
      fecha: day,
      unidades: Number(qty || unidades || 0) || 0,
    }));
    known.set(items, { client, day, rows });
    return rows;
  };
}

/** One row for each line of every order, built in slices; empty while it isn't wanted. */
export function usePurchaseHistory(orders: Pedido[], wanted: boolean): PurchaseHistoryRow[] {
  const [rows, showRows] = useState(NO_ROWS);
  const [rowsOf] = useState(createRowBuilder);
  const shown = useRef<RowsOfOrder[]>([]);

  useEffect(() => {
    if (!wanted) return;
    let isNewest = true;
    const build = async () => {
      const byOrder = await mapChunksWithYields(
        orders,
        (slice) => slice.map(rowsOf),
        ORDERS_A_SLICE,
      );
      const isShown =
        byOrder.length === shown.current.length &&
        byOrder.every((rowsOfOrder, place) => rowsOfOrder === shown.current[place]);
      if (!isNewest || isShown) return;
      const flat = await mapChunksWithYields(byOrder, (slice) => slice.flat());
      if (!isNewest) return;
      shown.current = byOrder;
      startTransition(() => showRows(flat));
    };
    build();
    return () => {
      isNewest = false;
    };
  }, [orders, wanted, rowsOf]);

  return wanted ? rows : NO_ROWS;
}
