/*
 * Stores the desk's order, either as a new order or as an edit of a stored one, and alerts the
 * user to the outcome. The entry point turns away locked, empty and unpermitted orders, then picks
 * the path by whether an edited version is set. Both paths mark the store as saving, await the
 * server, hand the result to `onPedidoGuardado` and touch the held order only if the desk still
 * shows it. A creation can also be settled from outside, when the order list brings it first; the
 * store's `announced` set keeps that to a single time.
 */
import { localClockTime, todayLocalISODate } from '@/core/calendar/calendarDates';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { getSellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import type { Cliente } from '@/core/records/cliente';
import { getOrderVersion, type ItemPedido, type Pedido } from '@/core/records/orderRecord';
import { editarPedido, enviarPedido } from '@/core/services/orderServices';
import { getUserDisplayName } from '@/core/users/userNames';
import type { MerchandiserDeskInputs } from '@/merchandiser/desk/deskInputs';
import { type DeskOrder, isLocked, showStored } from '@/merchandiser/desk/deskOrder';
import type { DeskOrderStore } from '@/merchandiser/desk/deskOrderStore';
import { deskCatalog } from '@/merchandiser/offerEngine/deskCatalog';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import { toClientChange } from '@/seller/identity/clientChange';
import {
  haveSameLines,
  lacksActiveNumbering,
  toSentLine,
  validateOrderStock,
} from '@/seller/order/orderPayload';
import { verifyOrderByRequestId } from '@/seller/order/orderVerification';
import { VendorSaveTimeoutError } from '@/seller/order/saveTimeout';
import { SELLER_APP_VERSION } from '@/seller/order/sendNewOrder';
import { editRefusal, isStoredAlready } from '@/seller/order/sendOrderEdit';

/** A save keeps the order and the client that it started with, whatever the desk shows by its end. */
export interface DeskSave {
  order: DeskOrder;
  client: Cliente;
  store: DeskOrderStore;
  /** The inputs of the last drawing. */
  inputs(): MerchandiserDeskInputs;
}

/**
 * The user may have moved to another order while the server was answering. Comparing request ids
 * keeps a late answer from overwriting what the desk shows now.
 */
const isStillHeld = ({ order, store }: DeskSave) => store.latest().requestId === order.requestId;

const isSameGoods = (one: ItemPedido[], other: ItemPedido[]) =>
  haveSameLines({ items: one }, { items: other });

/**
 * Creation and edit share this, so both send lines of the same shape. The total is summed from the
 * converted lines, not from the desk's own, so it agrees with the items sent beside it.
 */
function contentOf({ lines, comment }: DeskOrder) {
  const items = lines.map((line) => ({ ...toSentLine(line, null), tag: line.tag ?? '' }));
  return { items, total: sumLineSubtotals(items), notas: comment };
}

/**
 * Writes to the client the save began with, even if another is chosen by now. The call is not
 * awaited, so it neither delays the save nor changes its outcome.
 */
function noteSaleOnClient({ client, inputs }: DeskSave, total: number): void {
  const fields = {
    last_order_date: todayLocalISODate(),
    last_order_status: 'Recibido',
    last_order_total: total,
  };
  void inputs().onSaveCliente(toClientChange(client, fields), true);
}

/** The order stands, by the server's answer or because the list has brought it. Said once. */
export function settleCreation(save: DeskSave, stored: Pedido): void {
  const { order, store } = save;
  // The server's answer and the order list can both lead here for one request. Whichever comes
  // first marks the id; the other stops, which prevents a second alert and a second write to the
  // client.
  if (store.announced.has(order.requestId)) return;
  store.announced.add(order.requestId);
  if (isStillHeld(save)) store.replace(showStored(stored));
  const number = stored.facturaNum || stored.id;
  // The lines can differ when an earlier try got through. If try one sent lines A, its answer was
  // lost and the retry holds lines B, the stored order still has A, so the user is warned instead
  // of congratulated.
  if (haveSameLines(stored, { items: order.lines })) {
    showSuccessAlert('VENDEDOR_PEDIDO_NUEVO_EXITO', [number]);
  } else {
    showWarningAlert(
      `La factura ${number} ya estaba guardada con los productos del primer envío. Revísala.`,
    );
  }
  // Takes the total of the stored order, since the desk's lines may be different ones.
  noteSaleOnClient(save, stored.total);
}

/** The order as it is stored now. */
async function send({ order, client, inputs }: DeskSave): Promise<Pedido> {
  const { requestId } = order;
  const { session, currentUser, setNumeraciones } = inputs();
  const { user } = session;
  const name = getUserDisplayName(currentUser, user);
  const sent = stripUndefinedDeep({
    ...contentOf(order),
    clienteId: client.codigo,
    clienteNombre: client.nombre_negocio || client.nombre,
    canal: client.canal,
    ciudad: client.ciudad,
    fecha: todayLocalISODate(),
    hora: localClockTime(),
  });
  // Kept apart from the content because the service takes them as options; they are merged again
  // into the record returned below.
  const people = {
    vendedorId: user,
    vendedorNombre: name,
    creadoPorId: user,
    creadoPorNombre: name,
  };
  const options = { ...people, appVersion: SELLER_APP_VERSION, requestId };
  const { pedidoId, numeroFactura, updatedAtMs } = await enviarPedido(
    sent,
    options,
    setNumeraciones,
  );

  // A request id that the server knows is answered with its first order, whatever the lines are now.
  if (!order.tries.every((lines) => isSameGoods(lines, order.lines))) {
    // `order` dates from before this try, so its `tries` holds earlier ones only. On a first send
    // the list is empty, `every` is true and this lookup is skipped. After a try with other lines,
    // the stored order is read back instead of being assumed equal to the desk's.
    const found = await verifyOrderByRequestId(requestId);
    // What was stored is unknown here, so this counts as a failure, and the catch in `create`
    // reports it.
    if (!found) throw new VendorSaveTimeoutError();
    return found;
  }
  // Assembled from what was sent plus the server's id, number and time, without another read. The
  // id stands in for a missing invoice number, and `create` takes the order's version from this
  // record.
  return {
    ...sent,
    ...people,
    id: pedidoId,
    facturaNum: numeroFactura || pedidoId,
    clientRequestId: requestId,
    estado: 'Recibido',
    comentario: order.comment,
    num_ediciones: 0,
    updatedAt: new Date(updatedAtMs).toISOString(),
  };
}

async function create(save: DeskSave): Promise<void> {
  const { order, store, inputs } = save;
  const { catalogo, numeraciones, onPedidoGuardado } = inputs();
  // An earlier try may have taken these very goods from the stock.
  const isRepeated = order.tries.some((lines) => isSameGoods(lines, order.lines));
  const { valido, errores } = validateOrderStock(order.lines, deskCatalog(catalogo));
  // A failed stock check is passed over for repeated goods. With 5 in stock, a first try for 5 may
  // have emptied it before its answer was lost; refusing the retry would leave the user unable to
  // learn that the order exists.
  if (!valido && !isRepeated) {
    return showErrorAlert('VENDEDOR_PEDIDO_STOCK_INSUFICIENTE', [errores.join('\n')]);
  }
  if (lacksActiveNumbering(numeraciones)) {
    return showErrorAlert('VENDEDOR_PEDIDO_SIN_NUMERACION');
  }

  // The try is recorded before sending because a call that fails here may still have reached the
  // server. The desk's hook also needs a recorded try before it looks for the order in the list.
  store.change({ isSaving: true, tries: [...order.tries, order.lines] });
  try {
    const stored = await send(save);
    onPedidoGuardado(stored, getOrderVersion(stored));
    settleCreation(save, stored);
  } catch (error) {
    // The list brought the order while the call was failing. Success has already been told, so an
    // error alert would contradict it.
    if (store.announced.has(order.requestId)) return;
    if (isStillHeld(save)) store.change({ isSaving: false });
    showErrorAlert('VENDEDOR_PEDIDO_NUEVO_ERROR', [getErrorText(error)]);
  }
}

/**
 * `expectedUpdatedAtMs` is the version the edit was opened on. It goes to the server with the
 * patch and also helps to recognise an edit that is stored already.
 */
async function update(save: DeskSave, expectedUpdatedAtMs: number): Promise<void> {
  const { order, store, inputs } = save;
  const { allPedidos, onPedidoGuardado, session, currentUser, hasFullAccess } = inputs();
  // Looked up in the current list, because the copy held by the desk may be older.
  const stored = allPedidos.find(({ id }) => id === order.saved?.id);
  if (!stored) return showErrorAlert('VENDEDOR_PEDIDO_EDITAR_NO_ENCONTRADO');
  // A repeated edit skips the refusal check and does not raise the edit count: with 2 edits
  // stored, a fresh edit sends 3 and a repeat sends 2 again.
  const isRepeated = isStoredAlready(stored, {
    version: expectedUpdatedAtMs,
    lines: order.lines,
    comment: order.comment,
  });
  const refusal = isRepeated
    ? ''
    : editRefusal(stored, getSellerSalesPolicy(currentUser, { hasFullAccess }));
  if (refusal) return showErrorAlert('GENERIC_ERROR_GUARDAR', [refusal]);

  const { user } = session;
  const name = getUserDisplayName(currentUser, user);
  const role = session.roleId || 'mercaderista';
  const patch = {
    ...contentOf(order),
    comentario: order.comment,
    num_ediciones: toFiniteNumber(stored.num_ediciones) + (isRepeated ? 0 : 1),
    updatedBy: name,
    updatedById: user,
    usuarioEditor: name,
    usuarioEditorId: user,
    updatedByRole: role,
    usuarioEditorRol: role,
  };
  store.change({ isSaving: true });
  try {
    const { updatedAtMs } = await editarPedido(stored.id, patch, { expectedUpdatedAtMs });
    // The patch is laid over the stored order, so fields it does not name keep their values.
    const edited = { ...stored, ...patch, updatedAt: new Date(updatedAtMs).toISOString() };
    onPedidoGuardado(edited, updatedAtMs);
    if (isStillHeld(save)) store.replace(showStored(edited));
    const number = stored.facturaNum || stored.id;
    showSuccessAlert('VENDEDOR_PEDIDO_ACTUALIZADO_EXITO', [number, patch.num_ediciones]);
    noteSaleOnClient(save, patch.total);
  } catch (error) {
    if (isStillHeld(save)) store.change({ isSaving: false });
    showErrorAlert('VENDEDOR_PEDIDO_ACTUALIZADO_ERROR', [getErrorText(error)]);
  }
}

/** Creates the order or stores its edit, and tells the outcome. After a failure lines and comment stay. */
export async function saveDeskOrder(save: DeskSave): Promise<void> {
  const { order } = save;
  if (isLocked(order)) return;
  if (order.lines.length === 0) return showErrorAlert('VENDEDOR_PEDIDO_INVALIDO');
  const { canCreateOrders, canEditOrders } = save.inputs();
  if (!(order.saved ? canEditOrders : canCreateOrders)) {
    const deed = order.saved ? 'editar' : 'crear';
    return showErrorAlert('GENERIC_ERROR_GUARDAR', [`No tienes permiso para ${deed} pedidos.`]);
  }
  // Compared with null, not by truthiness, so a version of 0 would still lead to `update`.
  return order.editedVersion === null ? create(save) : update(save, order.editedVersion);
}
