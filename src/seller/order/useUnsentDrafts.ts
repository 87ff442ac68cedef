import { useEffect, useEffectEvent, useRef } from 'react';
import { formatDay } from '@/core/formatting/dateFormats';
import { confirmAction } from '@/core/messages/alertService';
import type { SellerControllerInput, SellerScreenId } from '@/seller/controller/sellerController';
import { creationNow, holdDraft, ordersOfClient } from '@/seller/order/heldOrder';
import {
  listOrderDrafts,
  readOrderDraft,
  removeOrderDraft,
  type VendedorOrderDraft,
  writeOrderDraft,
} from '@/seller/order/orderDraft';
import type { CurrentOrder } from '@/seller/order/useCurrentOrder';

export interface UnsentDraftsContext {
  input: SellerControllerInput;
  currentScreen: string;
  order: CurrentOrder;
  setSelectedClientId(clientId: string): void;
  switchSellerScreen(screen: SellerScreenId): void;
}

const forget = ({ userId, clientId, selectedDate }: VendedorOrderDraft) =>
  removeOrderDraft(userId, clientId, selectedDate);

/** Oldest first. Those that reached the server after all are removed on the way. */
function sweepUnsentDrafts({ session, selectedDate, allPedidos }: SellerControllerInput) {
  const waiting: VendedorOrderDraft[] = [];
  for (const draft of listOrderDrafts(session.user)) {
    if (!draft.unsent || draft.selectedDate >= selectedDate) continue;
    const wasSent = allPedidos.some(({ clientRequestId }) => clientRequestId === draft.requestId);
    if (wasSent) forget(draft);
    else waiting.push(draft);
  }
  return waiting.sort(
    (a, b) => a.selectedDate.localeCompare(b.selectedDate) || a.updatedAt - b.updatedAt,
  );
}

const clientOf = ({ clientId }: VendedorOrderDraft, { clientes }: SellerControllerInput) =>
  clientes.find(({ codigo, id }) => codigo === clientId || id === clientId);

/** A client has one order a day. */
function isDayFree(draft: VendedorOrderDraft, input: SellerControllerInput): boolean {
  const orders = ordersOfClient(input.allPedidos, draft.clientId, clientOf(draft, input)?.codigo);
  return (
    !orders.some(({ fecha }) => fecha === input.selectedDate) &&
    !readOrderDraft(draft.userId, draft.clientId, input.selectedDate)
  );
}

function reopen(draft: VendedorOrderDraft, context: UnsentDraftsContext): void {
  const { selectedDate } = context.input;
  const moved = {
    ...draft,
    selectedDate,
    customCreationDate: creationNow(),
    updatedAt: Date.now(),
  };
  if (writeOrderDraft(moved)) forget(draft);
  // The client may be the selected one already, whose card wouldn't look for a draft again.
  context.order.holder.replace(holdDraft(moved));
  context.setSelectedClientId(draft.clientId);
  context.switchSellerScreen('REGISTRAR_VENTA');
}

/** On the dashboard, offers an order of an earlier day that was to be invoiced and never reached the server. */
export function useUnsentDrafts(context: UnsentDraftsContext): void {
  const { input } = context;
  const askedRequests = useRef(new Set<string>());

  const offerOldest = useEffectEvent(() => {
    const draft = sweepUnsentDrafts(input).find(
      (unsent) => !askedRequests.current.has(unsent.requestId) && isDayFree(unsent, input),
    );
    if (!draft) return;
    askedRequests.current.add(draft.requestId);
    const client = clientOf(draft, input);
    const name = client?.nombre_negocio || client?.nombre || draft.clientId;
    confirmAction(
      `Tienes un pedido sin enviar de ${name} (${formatDay(draft.selectedDate)}). ¿Abrirlo?`,
      () => reopen(draft, context),
    );
  });

  const isReady = !input.isLoadingHistorial && !input.isLoadingClientes;
  const dayOnDashboard = isReady && context.currentScreen === 'DASHBOARD' && input.selectedDate;
  useEffect(() => {
    if (dayOnDashboard) offerOldest();
  }, [dayOnDashboard]);
}
