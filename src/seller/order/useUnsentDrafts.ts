/*
 * Finds stored order drafts marked unsent and offers the seller the oldest one through a
 * confirmation. Each look sweeps the drafts, removes those whose request id is already among the
 * orders, hands today's waiting clients to the caller and then asks about one draft at most.
 * Accepting moves the draft to the selected day if it belongs to an earlier one, then selects its
 * client and opens the order screen. The set of asked request ids lives as long as the hook stays
 * mounted, so no request is offered twice in that time.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { formatDay } from '@/core/formatting/dateFormats';
import { onReachable } from '@/core/live/reachability';
import { confirmAction } from '@/core/messages/alertService';
import { findClientByCode } from '@/seller/controller/placeholderClient';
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
    // Drafts of a day after the selected one are skipped, neither offered nor removed.
    if (!draft.unsent || draft.selectedDate > selectedDate) continue;
    const wasSent = allPedidos.some(({ clientRequestId }) => clientRequestId === draft.requestId);
    if (wasSent) forget(draft);
    else waiting.push(draft);
  }
  // The day decides first and the time of saving only within a day: yesterday's draft comes before
  // today's even if it was saved last.
  return waiting.sort(
    (a, b) => a.selectedDate.localeCompare(b.selectedDate) || a.updatedAt - b.updatedAt,
  );
}

const clientOf = ({ clientId }: VendedorOrderDraft, { clientes }: SellerControllerInput) =>
  findClientByCode(clientes, clientId);

/** A client has one order a day. */
function isDayFree(draft: VendedorOrderDraft, input: SellerControllerInput): boolean {
  const orders = ordersOfClient(input.allPedidos, draft.clientId, clientOf(draft, input)?.codigo);
  // Drafts are kept by user, client and day, so a different draft in the selected day's place
  // blocks this one. An equal request id means that the draft has met itself, as one of the
  // selected day does.
  const present = readOrderDraft(draft.userId, draft.clientId, input.selectedDate);
  return (
    !orders.some(({ fecha }) => fecha === input.selectedDate) &&
    (!present || present.requestId === draft.requestId)
  );
}

function reopen(draft: VendedorOrderDraft, context: UnsentDraftsContext): void {
  const { selectedDate } = context.input;
  if (draft.selectedDate !== selectedDate) {
    // The request id goes along unchanged, so a later sweep still recognises the order if it
    // reached the server.
    const moved = {
      ...draft,
      selectedDate,
      customCreationDate: creationNow(),
      updatedAt: Date.now(),
    };
    // The old copy goes only once the moved one is written; otherwise it stays under its own day.
    if (writeOrderDraft(moved)) forget(draft);
    // The client may be the selected one already, whose card wouldn't look for a draft again.
    context.order.holder.replace(holdDraft(moved));
  }
  context.setSelectedClientId(draft.clientId);
  context.switchSellerScreen('REGISTRAR_VENTA');
}

/** Where a question interrupts no order. */
const SCREENS = ['DASHBOARD', 'RUTA'];

/**
 * Orders that were to be invoiced and never reached the server: offers the oldest as soon as there is a signal, and
 * gives the codes and ids of today's clients that have one.
 */
export function useUnsentDrafts(context: UnsentDraftsContext): readonly string[] {
  const { input, currentScreen } = context;
  const askedRequests = useRef(new Set<string>());
  const [waitingClients, setWaitingClients] = useState<readonly string[]>([]);

  const look = useEffectEvent(() => {
    const { isBeingSent } = context.order.holder;
    const drafts = sweepUnsentDrafts(input).filter(
      (draft) => isDayFree(draft, input) && !isBeingSent(draft.requestId),
    );
    const ofToday = drafts.filter(({ selectedDate }) => selectedDate === input.selectedDate);
    setWaitingClients(
      ofToday.flatMap((draft) => {
        // A known client is given by both code and id, so a caller may look up either; an unknown
        // one only by what the draft holds.
        const client = clientOf(draft, input);
        return client ? [client.codigo, client.id ?? ''] : draft.clientId;
      }),
    );

    const draft = drafts.find(({ requestId }) => !askedRequests.current.has(requestId));
    // Without signal the draft isn't marked as asked, so a later look can still offer it.
    if (!draft || !navigator.onLine) return;
    askedRequests.current.add(draft.requestId);
    const client = clientOf(draft, input);
    const name = client?.nombre_negocio || client?.nombre || draft.clientId;
    confirmAction(
      `Tienes un pedido sin enviar de ${name} (${formatDay(draft.selectedDate)}). ¿Abrirlo?`,
      () => reopen(draft, context),
      [],
      'Pedido sin enviar',
    );
  });

  const isReady = !useIsAwaited('orders', 'clients') && !!input.selectedDate;
  const isCalm = isReady && SCREENS.includes(currentScreen);
  // One text for screen and day, so the effect runs again when either changes. It is empty while
  // lists are awaited or another screen is open, and then nothing is asked.
  const place = isCalm ? `${currentScreen} ${input.selectedDate}` : '';
  useEffect(() => {
    if (!place) return;
    look();
    return onReachable(() => look());
  }, [place]);
  return waitingClients;
}
