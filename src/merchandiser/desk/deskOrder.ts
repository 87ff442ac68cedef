import { localClockTime, todayLocalISODate } from '@/core/calendar/calendarDates';
import { newRequestId } from '@/core/documents/requestIds';
import { isAnnulledAsWritten } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { normalizeOrderLines } from '@/seller/order/orderLines';

/** The order on the desk: a new one, or a stored one that is shown or edited. */
export interface DeskOrder {
  /** '' without a client. */
  clientCode: string;
  lines: ItemPedido[];
  comment: string;
  /** `YYYY-MM-DD` and `HH:mm`. */
  date: string;
  time: string;
  /** One for all tries to create this order. */
  requestId: string;
  /** The lines of each of these tries. */
  tries: ItemPedido[][];
  saved: Pedido | null;
  /** The version of `saved` at "EDITAR"; null while no edit is open. */
  editedVersion: number | null;
  isSaving: boolean;
}

export const isLocked = ({ isSaving, saved, editedVersion }: DeskOrder): boolean =>
  isSaving || (!!saved && editedVersion === null);

export const startOrder = (clientCode: string): DeskOrder => ({
  clientCode,
  lines: [],
  comment: '',
  date: todayLocalISODate(),
  time: localClockTime(),
  requestId: newRequestId(),
  tries: [],
  saved: null,
  editedVersion: null,
  isSaving: false,
});

export const showStored = (saved: Pedido): DeskOrder => ({
  ...startOrder(saved.clienteId),
  saved,
  lines: normalizeOrderLines(saved.items),
  comment: saved.comentario || saved.notas || '',
  date: saved.fecha ?? '',
  time: saved.hora ?? '',
});

/** Work that a change of the company's orders must not touch. */
const isUnderWay = (order: DeskOrder) =>
  order.isSaving ||
  order.editedVersion !== null ||
  (!order.saved && (order.lines.length > 0 || order.comment !== ''));

/** What the desk holds for this client now: the work under way, else today's stored order, else a new one. */
export function followOrders(
  held: DeskOrder,
  clientCode: string,
  orders: readonly Pedido[],
): DeskOrder {
  const isSameClient = held.clientCode === clientCode;
  if (isSameClient && isUnderWay(held)) return held;
  const today = todayLocalISODate();
  const standing = orders.filter(
    (order) => order.clienteId === clientCode && !isAnnulledAsWritten(order),
  );
  const stored =
    standing.find(({ id }) => id === held.saved?.id) ??
    standing.find(({ fecha }) => fecha === today);
  if (stored) return stored === held.saved ? held : showStored(stored);
  return isSameClient && !held.saved ? held : startOrder(clientCode);
}
