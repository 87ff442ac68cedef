import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import {
  hasReachedEditionLimit,
  isWithinEditDeadline,
  type SellerSalesPolicy,
} from '@/core/permissions/sellerSalesPolicy';
import { getOrderVersion, type Pedido } from '@/core/records/orderRecord';
import { normalizeOrderState } from '@/core/records/orderStates';
import { editarPedido } from '@/core/services/orderServices';
import { DELIVERED_BLOCKS_EDIT } from '@/orders/list/orderText';
import { holdSaved } from '@/seller/order/heldOrder';
import { buildOrderPatch, clientAfterSale, haveSameLines } from '@/seller/order/orderPayload';
import type { SaveAttempt } from '@/seller/order/saveAttempt';
import { VendorSaveTimeoutError, withSaveTimeout } from '@/seller/order/saveTimeout';

/** Milliseconds. Longer than for a new order: an edit can't be looked up afterwards. */
const EDIT_LIMIT = 30_000;

/** The server would refuse the whole change: said before anything is typed. */
export function isRefusedAsDelivered({ estado }: Pedido): boolean {
  const isDelivered = normalizeOrderState(estado) === 'ENTREGADO';
  if (isDelivered) showWarningAlert(DELIVERED_BLOCKS_EDIT);
  return isDelivered;
}

/** Why the seller may not edit the order any more; '' when nothing forbids it. */
export function editRefusal(stored: Pedido, policy: SellerSalesPolicy): string {
  if (
    !policy.hasAdministrativeAccess &&
    !isWithinEditDeadline(policy.horaLimiteEdicion, new Date())
  ) {
    return `La edición de facturas está permitida solo hasta las ${policy.horaLimiteEdicion}.`;
  }
  return hasReachedEditionLimit(stored.num_ediciones, policy.maxFacturaEditions)
    ? `Límite de ediciones (${policy.maxFacturaEditions}) alcanzado.`
    : '';
}

/**
 * Whether the order has moved on since the opening by just what is to be stored: an earlier try stands, whose answer was
 * lost.
 */
export const isStoredAlready = (
  stored: Pedido,
  edit: { version: number; lines: Pedido['items']; comment: string },
): boolean =>
  getOrderVersion(stored) > edit.version &&
  haveSameLines(stored, { items: edit.lines }) &&
  (stored.comentario ?? '') === edit.comment;

/** Stores the edit and tells the outcome. After a failure the order is open for editing again. */
export async function sendOrderEdit(attempt: SaveAttempt): Promise<void> {
  const { held, client, seller, holder, app } = attempt;
  const { edit } = held;
  const stored = app().allPedidos.find(({ id }) => id === edit?.pedidoId);
  if (!edit || !stored) return showErrorAlert('VENDEDOR_PEDIDO_EDITAR_NO_ENCONTRADO');
  const isRepeated = isStoredAlready(stored, {
    version: edit.expectedUpdatedAtMs,
    lines: held.lines,
    comment: held.comment,
  });
  const refusal = isRepeated ? '' : editRefusal(stored, attempt.policy);
  if (refusal) return showErrorAlert('GENERIC_ERROR_GUARDAR', [refusal]);

  const [date, time] = held.creation.split('T');
  const patch = buildOrderPatch(
    { lines: held.lines, comment: held.comment, client, seller, date, time },
    stored,
  );
  if (isRepeated) patch.num_ediciones = stored.num_ediciones;
  const isStillShown = () => holder.latest().edit === edit;
  holder.change({ isLocked: true });
  try {
    const { updatedAtMs } = await withSaveTimeout(
      editarPedido(stored.id, patch, { expectedUpdatedAtMs: edit.expectedUpdatedAtMs }),
      EDIT_LIMIT,
    );
    const updatedAt = new Date(updatedAtMs).toISOString();
    const edited = { ...stored, ...patch, creadoPor: seller.userId, updatedAt };
    const { allPedidos, onPedidoGuardado, onSaveCliente } = app();
    onPedidoGuardado(edited, updatedAtMs);
    if (isStillShown()) holder.replace(holdSaved(held, edited, edited.id));
    const number = stored.facturaNum || stored.id;
    showSuccessAlert('VENDEDOR_PEDIDO_ACTUALIZADO_EXITO', [number, patch.num_ediciones]);
    void onSaveCliente(clientAfterSale(client, edited, allPedidos, held.date), true);
  } catch (error) {
    if (isStillShown()) holder.change({ isLocked: false });
    if (error instanceof VendorSaveTimeoutError) showWarningAlert(error.message);
    else showErrorAlert('VENDEDOR_PEDIDO_ACTUALIZADO_ERROR', [getErrorText(error)]);
  }
}
