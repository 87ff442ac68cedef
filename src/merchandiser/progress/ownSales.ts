import { isAnnulled } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { firstFilledText } from '@/core/text/trimmedText';

/** A stored moment is no date text and gives way to the next field. */
const dateTextOf = ({ fechaPedido, fecha, created_at }: Pedido) =>
  (typeof fechaPedido === 'string' && fechaPedido) ||
  fecha ||
  (typeof created_at === 'string' ? created_at : '');

/** The user's orders that stand, of the dates asked for. */
export function selectOwnSales(
  orders: readonly Pedido[],
  userId: string,
  takesDate: (dateText: string) => boolean,
): Pedido[] {
  return orders.filter(
    (order) =>
      takesDate(dateTextOf(order)) &&
      firstFilledText(order.vendedorId, order.creadoPorId, order.creadoPor) === userId.trim() &&
      !isAnnulled(order),
  );
}

export const sumTotals = (orders: readonly Pedido[]) =>
  orders.reduce((sum, order) => sum + (order.total ?? 0), 0);

/** Whole percent, at most 100; 0 of nothing. */
export const cappedPercent = (part: number, whole: number) =>
  whole > 0 ? Math.min(100, Math.round((part * 100) / whole)) : 0;
