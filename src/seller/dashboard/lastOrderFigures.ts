/*
 * Finds a client's latest order in one pass over all orders and turns it into three display texts.
 */
import { readCalendarDate } from '@/core/calendar/calendarDates';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';

const UNKNOWN = 'N/A';

/**
 * Days are compared as text, which relies on year-first dates.
 */
const dayOf = (order: Pedido) => order.fecha || readCalendarDate(order.created_at);

/** Amount, state and day of the client's latest order, as the card shows them. */
export function lastOrderFigures(client: Cliente, orders: readonly Pedido[]) {
  // No orders at all tells nothing about this client, so it isn't reported as having bought
  // nothing.
  if (orders.length === 0) return { amount: UNKNOWN, state: UNKNOWN, day: UNKNOWN };
  const { codigo } = client;
  let latest: Pedido | undefined;
  for (const order of orders) {
    // The client's code may stand under any of three field names.
    const isOwn =
      order.clienteId === codigo || order.cliente_id === codigo || order.ClienteId === codigo;
    // Strictly later, so the first of two orders on one day stays.
    if (isOwn && (!latest || dayOf(order) > dayOf(latest))) latest = order;
  }
  if (!latest) {
    return { amount: 'Sin compras', state: 'Sin pedidos', day: client.ultimo_visita || UNKNOWN };
  }
  const total = toFiniteNumber(latest.total);
  return {
    amount: total ? formatCOP(total) : UNKNOWN,
    state: latest.estado || latest.status || UNKNOWN,
    day: dayOf(latest) || UNKNOWN,
  };
}
