import { changedFields } from '@/core/documents/changedFields';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { OrderPatch } from '@/core/services/orderServices';
import type { AdminUser } from '@/core/users/adminUsers';
import { getUserDisplayName } from '@/core/users/userNames';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import { toStoredLines } from '@/orders/admin-editor/adminOrderRecords';
import {
  differFromStored,
  type OpenedOrder,
  openStoredOrder,
} from '@/orders/admin-editor/openedOrder';

interface OrderEdit {
  edited: OpenedOrder;
  stored: Pedido;
  /** The one that is chosen in the editor. */
  client: Cliente | undefined;
  users: readonly AdminUser[];
  schedule: { fecha?: string; hora?: string };
}

/** What the user changed and nothing else, so that a colleague's changes of other fields stay. */
export function buildEditPatch({ edited, stored, client, users, schedule }: OrderEdit): OrderPatch {
  const { ordenActual: lines, visitaComentario: note, orderSheet } = edited;
  const opened = openStoredOrder(orderSheet.asOpened ?? stored, users);
  const seller = users.find(({ id }) => id === edited.editingPedidoCreadoPor);
  return {
    ...(differFromStored(lines, orderSheet.loadedItems) && {
      items: toStoredLines(lines),
      total: sumLineSubtotals(lines),
    }),
    ...(note !== opened.visitaComentario && { comentario: note, notas: note }),
    ...(edited.editingPedidoClienteId !== opened.editingPedidoClienteId && {
      clienteId: edited.editingPedidoClienteId ?? undefined,
      clienteNombre: client?.nombre_negocio || client?.nombre,
      // Dispatch looks for the order in its client's city.
      canal: client?.canal ?? '',
      ciudad: client?.ciudad ?? '',
    }),
    // An order of somebody who sells no more stays theirs until another seller is chosen.
    ...(seller &&
      seller.id !== opened.editingPedidoCreadoPor && {
        vendedorId: seller.id,
        vendedorNombre: getUserDisplayName(seller),
        vendedorCelular: seller.celular ?? '',
      }),
    ...changedFields(schedule, { fecha: opened.orderSheet.date, hora: opened.orderSheet.time }),
  };
}
