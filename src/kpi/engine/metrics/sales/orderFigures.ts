import { toISODateString } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';

/** Pesos; 0 when `total` is no number. */
export const plainTotal = (order: Pedido): number => toFiniteNumber(order.total);

/** The day of `fecha`, YYYY-MM-DD; "" without one. */
export const dayOf = (order: Pedido): string => toISODateString(order.fecha);

/** YYYY-MM; "" without a day. */
export const monthOf = (order: Pedido): string => dayOf(order).slice(0, 7);

export const isReturnedOrRefused = ({ estado }: Pedido): boolean =>
  estado === 'DEVOLUCION' || estado === 'RECHAZADO';

/** "" when the order names nobody by id. */
export const sellerIdOf = (order: Pedido): string =>
  order.vendedorId || order.creadoPor || order.userId || '';
