import { toISODateString } from '@/core/calendar/calendarDates';
import type { Cliente } from '@/core/records/cliente';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { AdminUser } from '@/core/users/adminUsers';
import { recomputeLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import { toEditorLines, toStoredLines } from '@/orders/admin-editor/adminOrderRecords';
import { clientSellerId, orderSellerId } from '@/orders/admin-editor/orderSellers';

/** Stand-ins to whom an administrative order can be assigned; the first one is the initial choice. */
const SIMULATED_USERS = [
  { id: 'vendedor', name: 'Vendedor' },
  { id: 'mercaderista', name: 'Mercaderista' },
  { id: 'administrativo', name: 'Administrativo (Manual)' },
] as const;

/** What stands on the order's sheet beside its lines. */
export interface OrderSheet {
  /** YYYY-MM-DD; "" when cleared. */
  date: string;
  /** HH:MM; "" without a date. */
  time: string;
  /** Price list that the user chose for the present client; absent: the client's own. */
  listName?: string;
  /** The stored lines from which those in the editor were made. */
  loadedItems?: ItemPedido[];
  /** The stored order at the moment of opening, by which a save knows what the user changed. */
  asOpened?: Pedido;
}

/** The order in the editor. The App holds it, so that a look at another screen costs nobody their work. */
export interface OpenedOrder {
  /** Null while creating. */
  editingPedidoId: string | null;
  /** The client's `codigo`. */
  editingPedidoClienteId: string | null;
  /** User id of the seller to whom the order is assigned. */
  editingPedidoCreadoPor: string;
  /** Lines as `toEditorLines` gives them: the quantity is in `unidades`. */
  ordenActual: ItemPedido[];
  visitaComentario: string;
  orderSheet: OrderSheet;
}

const PRESET_SELLER = SIMULATED_USERS[0].id;

export const NO_ORDER: OpenedOrder = {
  editingPedidoId: null,
  editingPedidoClienteId: null,
  editingPedidoCreadoPor: PRESET_SELLER,
  ordenActual: [],
  visitaComentario: '',
  orderSheet: { date: '', time: '' },
};

/** An empty order of that moment for the first client. */
export function openNewOrder(
  clientes: readonly Cliente[],
  users: readonly AdminUser[],
  now: Date,
): OpenedOrder {
  const client = clientes[0];
  const [hours, minutes] = [now.getHours(), now.getMinutes()];
  return {
    ...NO_ORDER,
    editingPedidoClienteId: client?.codigo ?? '',
    editingPedidoCreadoPor: clientSellerId(client, users) || PRESET_SELLER,
    orderSheet: {
      date: toISODateString(now),
      time: [hours, minutes].map((part) => String(part).padStart(2, '0')).join(':'),
    },
  };
}

/** Stored lines, ready to be edited. */
export const loadLines = (items: ItemPedido[] | undefined): ItemPedido[] =>
  recomputeLineSubtotals(toEditorLines(items));

export function openStoredOrder(order: Pedido, users: readonly AdminUser[]): OpenedOrder {
  const date = toISODateString(order.fecha);
  return {
    editingPedidoId: order.id,
    editingPedidoClienteId: order.clienteId,
    editingPedidoCreadoPor: orderSellerId(order, users),
    ordenActual: loadLines(order.items),
    visitaComentario: order.comentario || order.notas || '',
    orderSheet: {
      date,
      time: date && (order.hora || '12:00'),
      loadedItems: order.items,
      asOpened: order,
    },
  };
}

/** Whether two stored lists would look the same in the editor. */
export const hasSameLines = (
  items: ItemPedido[] | undefined,
  others: ItemPedido[] | undefined,
): boolean =>
  items === others ||
  JSON.stringify(toEditorLines(items)) === JSON.stringify(toEditorLines(others));

/** Whether the editor's lines are other than these stored ones would give. */
export const differFromStored = (lines: ItemPedido[], items: ItemPedido[] | undefined): boolean =>
  !hasSameLines(toStoredLines(lines), loadLines(items));
