import { localClockTime, todayLocalISODate } from '@/core/calendar/calendarDates';
import { newRequestId } from '@/core/documents/requestIds';
import { showWarningAlert } from '@/core/messages/alertService';
import { isAnnulledAsWritten } from '@/core/records/orderReadings';
import { getOrderVersion, type ItemPedido, type Pedido } from '@/core/records/orderRecord';
import { getTagBadgeClass } from '@/orders/card/orderLineRules';
import {
  readOrderDraft,
  removeOrderDraft,
  type VendedorOrderDraft,
} from '@/seller/order/orderDraft';
import { normalizeOrderLines, type OrderEditContext } from '@/seller/order/orderLines';

/** Whose order it is. */
export interface OrderOwner {
  userId: string;
  /** '' while no client is selected. */
  clientId: string;
  /** The working date, `YYYY-MM-DD`. */
  date: string;
}

/** The order on the seller's card. It knows its owner, so its draft can never land under another client. */
export interface HeldOrder extends OrderOwner {
  lines: ItemPedido[];
  comment: string;
  isLocked: boolean;
  /** Local `YYYY-MM-DDTHH:mm`, or ''. */
  creation: string;
  /** Name of a price list chosen for this order, or ''. */
  priceList: string;
  /** Stays until the server has confirmed the order. */
  requestId: string;
  /** The seller has asked to invoice it. */
  isUnsent: boolean;
  /** The server may know the request id, and with other lines than these. */
  mayHaveBeenSent: boolean;
  /** The stored order that is shown, locked or open for editing. */
  saved: Pedido | null;
  edit: OrderEditContext | null;
  /** Id of an order that is shown in the place of the day's. */
  forcedId: string | null;
}

export const NO_ORDER: HeldOrder = {
  userId: '',
  clientId: '',
  date: '',
  lines: [],
  comment: '',
  isLocked: false,
  creation: '',
  priceList: '',
  requestId: '',
  isUnsent: false,
  mayHaveBeenSent: false,
  saved: null,
  edit: null,
  forcedId: null,
};

const blankOrder = ({ userId, clientId, date }: OrderOwner) => ({
  ...NO_ORDER,
  userId,
  clientId,
  date,
});

export const creationNow = () => `${todayLocalISODate()}T${localClockTime()}`;

export function holdSaved(owner: OrderOwner, saved: Pedido, forcedId: string | null): HeldOrder {
  return {
    ...blankOrder(owner),
    saved,
    forcedId,
    isLocked: true,
    lines: normalizeOrderLines(saved.items),
    comment: saved.comentario || saved.notas || '',
    creation: saved.fecha && saved.hora ? `${saved.fecha}T${saved.hora}` : '',
  };
}

export function holdForEdit(owner: OrderOwner, saved: Pedido): HeldOrder {
  const held = holdSaved(owner, saved, saved.id);
  const edit = {
    pedidoId: saved.id,
    clientId: owner.clientId,
    expectedUpdatedAtMs: getOrderVersion(saved),
    originalItems: held.lines,
    originalComentario: held.comment,
  };
  return { ...held, isLocked: false, edit };
}

export function holdDraft(draft: VendedorOrderDraft): HeldOrder {
  return {
    ...blankOrder({ ...draft, date: draft.selectedDate }),
    lines: draft.items,
    comment: draft.comentario,
    creation: draft.customCreationDate,
    priceList: draft.overridePriceList,
    requestId: draft.requestId || newRequestId(),
    isUnsent: draft.unsent === true,
    mayHaveBeenSent: true,
  };
}

export function toDraft(held: HeldOrder): VendedorOrderDraft {
  return {
    requestId: held.requestId,
    userId: held.userId,
    clientId: held.clientId,
    selectedDate: held.date,
    items: held.lines,
    comentario: held.comment,
    customCreationDate: held.creation,
    overridePriceList: held.priceList,
    ...(held.isUnsent && { unsent: true }),
    updatedAt: Date.now(),
  };
}

/** The orders that count for a client. Orders name the code; a route may have named the document. */
export function ordersOfClient(orders: readonly Pedido[], clientId: string, code = ''): Pedido[] {
  const names = code || clientId;
  return orders.filter(
    (order) =>
      (order.clienteId === clientId || order.clienteId === names) && !isAnnulledAsWritten(order),
  );
}

const momentOf = ({ fecha = '', hora }: Pedido) => `${fecha} ${hora || '00:00:00'}`;

export interface RestoreSources {
  owner: OrderOwner;
  /** The selected client's, none of them voided. */
  orders: readonly Pedido[];
  /** The office sees a client's newest order where there is none of the day. */
  showsNewest: boolean;
  /** A new order of this request id is on its way to the server. */
  isBeingSent(requestId: string): boolean;
}

function orderToShow({ owner, orders, showsNewest }: RestoreSources): Pedido | undefined {
  const ofDay = orders.find(({ fecha }) => fecha === owner.date);
  if (ofDay || !showsNewest) return ofDay;
  return [...orders].sort((a, b) => momentOf(b).localeCompare(momentOf(a)))[0];
}

/** Lines that became no order are named: the card will show the saved ones in their place. */
function endDraft({ owner, orders, isBeingSent }: RestoreSources, saved: Pedido): void {
  const { userId, clientId, date } = owner;
  const draft = readOrderDraft(userId, clientId, date);
  if (!draft) return;
  const isStored = orders.some(({ clientRequestId }) => clientRequestId === draft.requestId);
  if (!isStored && isBeingSent(draft.requestId)) return;
  removeOrderDraft(userId, clientId, date);
  if (isStored) return;
  // A returned or given unit must not be added as a sold one.
  const lines = draft.items.map(
    ({ unidades, nombre, tag }) =>
      `${unidades} ${nombre}${getTagBadgeClass(tag) ? ` (${tag})` : ''}`,
  );
  showWarningAlert(
    `Este cliente ya tiene el pedido ${saved.facturaNum || saved.id} de hoy. Lo que habías escrito no se envió: ${lines.join(', ')}. Agrégalo con EDITAR.`,
  );
}

/**
 * What the card has to hold now: an edit under way, else the saved order, else what is being typed, else the device's
 * draft, else a fresh order. A saved order ends the draft of its client and day.
 */
export function restoreOrder(held: HeldOrder, sources: RestoreSources): HeldOrder {
  const { userId, clientId, date } = sources.owner;
  if (!clientId || !date) return NO_ORDER;
  if (held.edit?.clientId === clientId) return held;

  const isSameOwner = held.userId === userId && held.clientId === clientId && held.date === date;
  const forced = isSameOwner ? sources.orders.find(({ id }) => id === held.forcedId) : undefined;
  const saved = forced ?? orderToShow(sources);
  if (saved) {
    // An older order that is only looked at or corrected says nothing of today's.
    if (saved.fecha === date) endDraft(sources, saved);
    const isShown = isSameOwner && held.saved === saved && held.isLocked;
    return isShown ? held : holdSaved(sources.owner, saved, forced?.id ?? null);
  }
  if (isSameOwner && !held.saved) return held;

  const draft = readOrderDraft(userId, clientId, date);
  if (draft) return holdDraft(draft);
  return { ...blankOrder(sources.owner), requestId: newRequestId(), creation: creationNow() };
}
