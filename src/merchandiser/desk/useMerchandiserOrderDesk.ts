/*
 * Keeps one client's order for the desk and joins the line handlers with saving, editing and
 * cancelling. The order lives in a store that React subscribes to, so code resuming after an await
 * can still read its newest state. Whenever the client or the order list changes, a layout effect
 * either settles a sent order that the list has brought or lets `followOrders` decide what to
 * hold.
 */
import { useEffectEvent, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { useLatestRef } from '@/controls/useLatestRef';
import type { Cliente } from '@/core/records/cliente';
import type { Numeracion } from '@/core/records/numeracion';
import { getOrderVersion, type Pedido } from '@/core/records/orderRecord';
import type { MerchandiserDeskInputs } from '@/merchandiser/desk/deskInputs';
import { followOrders, isLocked, showStored } from '@/merchandiser/desk/deskOrder';
import { createDeskOrderStore } from '@/merchandiser/desk/deskOrderStore';
import { deskPriceList } from '@/merchandiser/desk/deskPriceList';
import { type DeskSave, saveDeskOrder, settleCreation } from '@/merchandiser/desk/saveDeskOrder';
import { useDeskLines } from '@/merchandiser/desk/useDeskLines';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import { isRefusedAsDelivered } from '@/seller/order/sendOrderEdit';

const USUAL_PACKAGING = ['UNIDAD', 'CAJA', 'BULTO'];

/**
 * Takes the first active numbering: prefix "A-" and next number 15 give "A-15". This is for
 * display; a stored order shows its own number.
 */
function nextNumber(numeraciones: readonly Numeracion[]): string {
  const active = numeraciones.find(({ activa }) => activa);
  return active ? `${active.prefijo}${active.siguienteNum}` : 'PENDIENTE DE CONFIGURACIÓN';
}

/** The order of one client, and every handler on it. */
export function useMerchandiserOrderDesk(inputs: MerchandiserDeskInputs, client: Cliente) {
  const { allPedidos } = inputs;
  const clientCode = client.codigo;
  // The creator is passed uncalled, so React runs it on mounting and the same store serves later
  // clients too.
  const [store] = useState(createDeskOrderStore);
  const order = useSyncExternalStore(store.subscribe, store.latest);
  const latestInputs = useLatestRef(inputs);
  const priceList = deskPriceList(inputs.listasDePrecios, client.lista_precios);
  const lineHandlers = useDeskLines(order, store, inputs, priceList);

  // Freezes the order and client at the moment of the call, but leaves the inputs as a function,
  // so a save reads the latest ones.
  const saveOfNow = (): DeskSave => ({
    order: store.latest(),
    client,
    store,
    inputs: () => latestInputs.current,
  });

  const follow = useEffectEvent((code: string, orders: readonly Pedido[]) => {
    const held = store.latest();
    // Only an order already sent for this client can be in the list under its request id. This
    // finds it even when the server's answer was lost.
    const wasSent = held.clientCode === code && held.tries.length > 0;
    const created = wasSent && orders.find((listed) => listed.clientRequestId === held.requestId);
    if (created) settleCreation(saveOfNow(), created);
    else store.replace(followOrders(held, code, orders));
  });
  // Runs before the browser paints, so the previous client's order does not flash up under the new
  // one.
  useLayoutEffect(() => follow(clientCode, allPedidos), [clientCode, allPedidos]);

  const { saved } = order;
  return {
    ...lineHandlers,
    ordenActual: order.lines,
    totalFinal: sumLineSubtotals(order.lines),
    isOrdenLocked: isLocked(order),
    isEditingFactura: !!saved,
    pedidoSaveStatus: order.isSaving ? ('saving' as const) : ('idle' as const),
    facturaNum: saved ? saved.facturaNum || saved.id : nextNumber(inputs.numeraciones),
    fechaFactura: order.date,
    horaFactura: order.time,
    currentListaPrecios: priceList.name,
    currentListaPreciosId: priceList.id,
    empaques: inputs.empaques.length > 0 ? inputs.empaques : USUAL_PACKAGING,
    visitaComentario: order.comment,
    setVisitaComentario: (comment: string) => store.change({ comment }),

    handleFacturarPedido: async () => {
      // A locked order skips the offer check, which could change its lines, and `saveDeskOrder`
      // then returns at once. If the check takes something back, nothing is saved until the user
      // presses again.
      if (isLocked(store.latest()) || lineHandlers.earnsItsOffers())
        await saveDeskOrder(saveOfNow());
    },
    handleEditarFactura: () => {
      const held = store.latest();
      // The version noted here opens the edit and later becomes the one the server is told to
      // expect.
      if (held.saved && !held.isSaving && !isRefusedAsDelivered(held.saved))
        store.change({ editedVersion: getOrderVersion(held.saved) });
    },
    handleCancelarEdicion: () => {
      const held = store.latest();
      if (!held.saved || held.isSaving) return;
      // Goes back to the saved record first, which drops the unsaved changes, then follows the
      // current list.
      store.replace(followOrders(showStored(held.saved), clientCode, allPedidos));
    },
  };
}

export interface DeskViewProps {
  desk: ReturnType<typeof useMerchandiserOrderDesk>;
  inputs: MerchandiserDeskInputs;
  client: Cliente;
}
