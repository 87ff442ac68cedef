/*
 * Takes a press of the save button through a fixed series of checks, then to one of three ends: a
 * new order is sent, an edit is sent, or an offline order stays on the device. Each failed check
 * ends the attempt. The attempt carries the order as it was at the press, together with ways to
 * reach the current one, because both the card and the app's data can change while a request is
 * under way.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useLatestRef } from '@/controls/useLatestRef';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import type { SellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import type { Cliente } from '@/core/records/cliente';
import { isSellerRole } from '@/core/users/roleCategories';
import type { PedidoSaveStatus } from '@/orders/card/orderCardProps';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { describeSeller } from '@/seller/identity/signedInSeller';
import { applyOffer } from '@/seller/offers/offerApplication';
import { takeBackLostOffers } from '@/seller/offers/recheckOffers';
import { toDraft } from '@/seller/order/heldOrder';
import { writeOrderDraft } from '@/seller/order/orderDraft';
import { validateOrderStock } from '@/seller/order/orderPayload';
import type { SaveAttempt } from '@/seller/order/saveAttempt';
import { sendNewOrder } from '@/seller/order/sendNewOrder';
import { sendOrderEdit } from '@/seller/order/sendOrderEdit';
import type { CurrentOrder } from '@/seller/order/useCurrentOrder';

export interface OrderSaveApi {
  /** Saves the order on the card, new or edited. Never rejects: every outcome is shown. */
  handleFacturarPedido(): Promise<void>;
  pedidoSaveStatus: PedidoSaveStatus;
}

export interface SellerOrderContext {
  input: SellerControllerInput;
  selected: Cliente;
  policy: SellerSalesPolicy;
  order: CurrentOrder;
}

/**
 * Reads the holder and not `held`, which was taken before `isUnsent` was set.
 */
function keepForLater({ holder }: SaveAttempt): void {
  if (writeOrderDraft(toDraft(holder.latest()))) {
    showWarningAlert(
      'El pedido quedó guardado en este dispositivo. Podrás facturarlo cuando vuelva la señal.',
    );
  } else {
    showErrorAlert(
      'No se pudo guardar el pedido en este dispositivo. No cierres la aplicación hasta facturarlo.',
    );
  }
}

/** False when a plan took something back: the seller looks at the new total first. */
function earnsItsOffers({ held, holder, app }: SaveAttempt, order: CurrentOrder): boolean {
  const lines = takeBackLostOffers(
    {
      lines: held.lines,
      catalogo: order.availableCatalog,
      priceList: { id: order.currentListaPreciosId, name: order.currentListaPrecios },
      offers: app().ofertas,
    },
    applyOffer,
    held.saved ? '' : held.date,
    held.edit?.originalItems,
  );
  // The attempt still carries the old lines, so the save has to stop here; the next press picks up
  // the changed ones.
  if (lines) holder.change({ lines });
  return !lines;
}

async function saveOrder(attempt: SaveAttempt, order: CurrentOrder): Promise<void> {
  const { held, client, seller } = attempt;
  // Covers a saved order not open for editing and a new one that is being sent.
  if (held.isLocked) return;
  if (!client.codigo || held.lines.length === 0) return showErrorAlert('VENDEDOR_PEDIDO_INVALIDO');
  if (order.hasNoVentaToday && isSellerRole(seller.roleId)) {
    return showWarningAlert('VENDEDOR_CLIENTE_CON_NO_VENTA');
  }
  // Comes before both ways of sending, since each builds its order from `held.lines`.
  if (!earnsItsOffers(attempt, order)) return;
  // An edit needs a connection because `holder.change` writes no draft for a saved order.
  if (held.saved) {
    if (navigator.onLine) return sendOrderEdit(attempt);
    return showWarningAlert(
      'La factura no puede modificarse sin conexión. Intenta de nuevo cuando vuelva la señal.',
    );
  }

  // Set ahead of the stock check, so an order refused for stock is marked too. The lines aren't
  // empty here, so this also writes the draft.
  attempt.holder.change({ isUnsent: true });
  const { valido, errores } = validateOrderStock(held.lines, attempt.app().catalogo);
  if (!valido) {
    return showErrorAlert('VENDEDOR_PEDIDO_STOCK_INSUFICIENTE', [errores.join('\n')]);
  }
  // `onLine` can be true without the server being reachable; `sendNewOrder` deals with the timeout
  // that follows.
  return navigator.onLine ? sendNewOrder(attempt) : keepForLater(attempt);
}

export function useOrderSave(context: SellerOrderContext): OrderSaveApi {
  const [pedidoSaveStatus, setStatus] = useState<PedidoSaveStatus>('idle');
  const { run, isRunning } = useAction();
  const contextRef = useLatestRef(context);

  const handleFacturarPedido = async () => {
    if (isRunning()) return;
    const { input, selected, policy, order } = contextRef.current;
    const attempt = {
      held: order.holder.latest(),
      client: selected,
      seller: describeSeller(input.session, input.adminUsers),
      policy,
      holder: order.holder,
      // A function, so that after a timeout `sendNewOrder` can find an order that reached
      // `allPedidos` during the request.
      app: () => contextRef.current.input,
      setStatus,
    };
    await run(() => saveOrder(attempt, order));
    // Ends the 'saving' or 'verifying' that `sendNewOrder` set; an edit sets no status of its own.
    setStatus('idle');
  };
  return { handleFacturarPedido, pedidoSaveStatus };
}
