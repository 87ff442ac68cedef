import type { Fields, Transaction } from '../contract';
import type { DemoOrder } from './orders';

export const ORDER_NUMBERINGS = 'configuracion/maestroNumeraciones';
export const MANIFEST_NUMBERINGS = 'configuracion/maestroNumeracionesManifiestos';

/** Gives the orders their ids and, from `first` on, their invoice numbers; returns the next number. */
export function numberOrders(orders: readonly DemoOrder[], first: number): number {
  const perDay = new Map<string, number>();
  for (const [index, { order }] of orders.entries()) {
    const place = (perDay.get(order.fecha) ?? 0) + 1;
    perDay.set(order.fecha, place);
    order.id = `pedido-${order.fecha}-${place}`;
    order.facturaNum = `REM-${first + index}`;
  }
  return first + orders.length;
}

function activeEntry(numberings: Fields | null): { list: Fields[]; index: number } {
  const list = (numberings?.numeraciones ?? []) as Fields[];
  return { list, index: list.findIndex(({ activa }) => activa === true) };
}

/** The number that the active numbering gives next. */
export function nextNumber(numberings: Fields | null): number {
  const { list, index } = activeEntry(numberings);
  return Number(list[index]?.siguienteNum ?? 1);
}

export function advanceNumbering(tx: Transaction, path: string, siguienteNum: number): void {
  const { list, index } = activeEntry(tx.get(path));
  if (index < 0) return;
  const numeraciones = list.map((entry, place) =>
    place === index ? { ...entry, siguienteNum } : entry,
  );
  tx.update(path, { numeraciones, updatedAt: tx.now });
}
