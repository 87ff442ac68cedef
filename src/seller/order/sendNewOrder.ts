import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { getOrderVersion, type Pedido } from '@/core/records/orderRecord';
import { enviarPedido } from '@/core/services/orderServices';
import { creationNow, holdSaved } from '@/seller/order/heldOrder';
import { removeOrderDraft } from '@/seller/order/orderDraft';
import {
  buildNewOrder,
  clientAfterSale,
  haveSameLines,
  lacksActiveNumbering,
} from '@/seller/order/orderPayload';
import { verifyOrderByRequestId } from '@/seller/order/orderVerification';
import type { SaveAttempt } from '@/seller/order/saveAttempt';
import { VendorSaveTimeoutError, withSaveTimeout } from '@/seller/order/saveTimeout';

type SentOrder = Omit<Pedido, 'id'>;

/** What the server notes as the origin of a seller's order. */
export const SELLER_APP_VERSION = '1.8.4';

/** The order as it must be stored now, if this call was the one that created it. */
async function create({ held, seller, app }: SaveAttempt, sent: SentOrder): Promise<Pedido> {
  const { userId, name } = seller;
  const options = {
    vendedorId: userId,
    vendedorNombre: name,
    creadoPorId: userId,
    creadoPorNombre: name,
    appVersion: SELLER_APP_VERSION,
    requestId: held.requestId,
  };
  const created = await withSaveTimeout(enviarPedido(sent, options, app().setNumeraciones));
  const storedAt = new Date(created.updatedAtMs).toISOString();
  return {
    ...sent,
    id: created.pedidoId,
    facturaNum: created.numeroFactura || created.pedidoId,
    clientRequestId: held.requestId,
    estado: 'FACTURADO',
    vendedorNombre: name,
    creadoPor: userId,
    createdAt: storedAt,
    updatedAt: storedAt,
  };
}

const listedOrder = ({ app, held }: SaveAttempt) =>
  app().allPedidos.find(({ clientRequestId }) => clientRequestId === held.requestId);

/** Rejects with a `VendorSaveTimeoutError` when it can't be found. */
async function findStoredOrder(attempt: SaveAttempt): Promise<Pedido> {
  attempt.setStatus('verifying');
  const found =
    listedOrder(attempt) ??
    (await verifyOrderByRequestId(attempt.held.requestId).catch((error) =>
      console.warn('No se pudo verificar la factura después del timeout:', error),
    ));
  if (!found) throw new VendorSaveTimeoutError();
  return found;
}

async function store(attempt: SaveAttempt, sent: SentOrder) {
  let created: Pedido;
  try {
    created = await create(attempt, sent);
  } catch (error) {
    if (!(error instanceof VendorSaveTimeoutError) && !listedOrder(attempt)) throw error;
    return { order: await findStoredOrder(attempt), wasAnswered: false };
  }
  // A request id that the server knows is answered with its first order, whatever the lines are now.
  const order = attempt.held.mayHaveBeenSent ? await findStoredOrder(attempt) : created;
  return { order, wasAnswered: true };
}

function showStoredOrder({ held, holder, app }: SaveAttempt, order: Pedido): void {
  removeOrderDraft(held.userId, held.clientId, held.date);
  app().onPedidoGuardado(order, getOrderVersion(order));
  const shown = holder.latest();
  if (shown.requestId !== held.requestId) return;
  // An order of another day than the working date would leave the card at once.
  holder.replace(holdSaved(shown, order, order.fecha === shown.date ? null : order.id));
}

/** Creates the order and tells the outcome. After a failure lines, draft and request id stay for the next try. */
export async function sendNewOrder(attempt: SaveAttempt): Promise<void> {
  const { held, client, seller, holder, app } = attempt;
  if (lacksActiveNumbering(app().numeraciones)) {
    return showErrorAlert('VENDEDOR_PEDIDO_SIN_NUMERACION');
  }
  const [date, time] = (held.creation || creationNow()).split('T');
  const sent = buildNewOrder({
    lines: held.lines,
    comment: held.comment,
    client,
    seller,
    date,
    time,
  });
  attempt.setStatus('saving');
  holder.change({ mayHaveBeenSent: true });
  const unlock = holder.lockWhileSent(held.requestId);
  try {
    const { order, wasAnswered } = await store(attempt, sent);
    const number = order.facturaNum || order.id;
    showStoredOrder(attempt, order);
    if (!haveSameLines(order, sent)) {
      return showWarningAlert(
        `La factura ${number} ya estaba guardada con los productos del primer envío. Revísala.`,
      );
    }
    showSuccessAlert('VENDEDOR_PEDIDO_NUEVO_EXITO', [number]);
    if (!wasAnswered) return;
    const { allPedidos, onSaveCliente } = app();
    void onSaveCliente(clientAfterSale(client, order, allPedidos, todayLocalISODate()), true);
  } catch (error) {
    if (error instanceof VendorSaveTimeoutError) showWarningAlert(error.message);
    else showErrorAlert('VENDEDOR_PEDIDO_NUEVO_ERROR', [getErrorText(error)]);
  } finally {
    unlock();
  }
}
