import { type Dispatch, type SetStateAction, useLayoutEffect, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import type { SellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import type { Cliente } from '@/core/records/cliente';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import { isAdminRole } from '@/core/users/roleCategories';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import type { SellerControllerInput, SellerScreenId } from '@/seller/controller/sellerController';
import { describeSeller } from '@/seller/identity/signedInSeller';
import type { IndexedOrder } from '@/seller/index/vendorDataIndex';
import { readClientDay, salesByClient } from '@/seller/order/clientDay';
import { holdForEdit, holdSaved, ordersOfClient, restoreOrder } from '@/seller/order/heldOrder';
import { withHeldStock } from '@/seller/order/lineChanges';
import type { OrderEditContext } from '@/seller/order/orderLines';
import { findOrderPriceList } from '@/seller/order/orderPriceList';
import { isRefusedAsDelivered } from '@/seller/order/sendOrderEdit';
import { type OrderHolder, useHeldOrder } from '@/seller/order/useHeldOrder';
import { type LineHandlers, useLineHandlers } from '@/seller/order/useLineHandlers';

/** The order on the seller's card. Refused changes say why themselves. */
export interface CurrentOrderApi extends LineHandlers {
  ordenActual: ItemPedido[];
  /** The same lines as `ordenActual`. */
  detalleFinal: ItemPedido[];
  /** Pesos. */
  totalFinal: number;
  isOrdenLocked: boolean;
  /** Number of the saved order, else the next one expected. */
  facturaNum: string;
  /** Date and time of the saved order; '' for a new one. */
  fechaFactura: string;
  horaFactura: string;
  /** Id of the saved order shown. */
  editingFacturaId: string | null;
  /** A saved order is shown, locked or open for editing. */
  isEditingFactura: boolean;
  visitaComentario: string;
  setVisitaComentario(text: string): void;
  /** Local `YYYY-MM-DDTHH:mm`, or ''. */
  customCreationDate: string;
  /** Name of a price list chosen for this order, or ''. */
  overridePriceList: string;
  /** The editor of the merchandiser visit is open; it closes with another client or date. */
  isEditingMercaderista: boolean;
  setIsEditingMercaderista: Dispatch<SetStateAction<boolean>>;
  /** Name and id of the order's price list. */
  currentListaPrecios: string;
  currentListaPreciosId: string;
  /** Packaging names. */
  empaques: string[];
  visitaCompletadaHoy: boolean;
  /** Some seller's order of the day exists for the client. */
  hasExistingOrder: boolean;
  hasNoVentaToday: boolean;
  /** True when opened. */
  handleOpenFacturaForEdit(order: Pedido): boolean;
  handleEditarFactura(): void;
  handleCancelarEdicion(): void;
}

/** For the save, the offers and the unsent drafts; screens don't use these. */
export interface CurrentOrderInternals {
  holder: OrderHolder;
  /** The catalogue with the stock that this order may draw on. */
  availableCatalog: readonly Producto[];
}

export type CurrentOrder = CurrentOrderApi & CurrentOrderInternals;

export interface CurrentOrderContext {
  input: SellerControllerInput;
  selectedClientId: string;
  selected: Cliente;
  policy: SellerSalesPolicy;
  /** The seller's finished visits of the day. */
  todayCompletedVisits: readonly VisitaCliente[];
  switchSellerScreen(screen: SellerScreenId): void;
  setSelectedClientId(clientId: string): void;
}

const USUAL_PACKAGINGS = ['UNIDAD', 'CAJA', 'BULTO'];

// Each of these walks a long list. As hooks of their own they are worked out again for their own inputs only.

function useClientOrders(orders: readonly Pedido[], clientId: string, code: string) {
  'use memo';
  return ordersOfClient(clientId ? orders : [], clientId, code);
}

function useDaySales(orders: readonly IndexedOrder[] | undefined, date: string) {
  'use memo';
  return salesByClient(orders ?? [], date);
}

function useAvailableCatalog(catalogo: readonly Producto[], edit: OrderEditContext | null) {
  'use memo';
  return edit ? withHeldStock(catalogo, edit.originalItems) : catalogo;
}

/** Follows the selection by itself: another client or date drops an edit and brings that client's order. */
export function useCurrentOrder(context: CurrentOrderContext): CurrentOrder {
  const { selectedClientId: clientId, selected, switchSellerScreen, setSelectedClientId } = context;
  const { session, adminUsers, allPedidos, selectedDate: date, vendorDataIndex } = context.input;
  const { catalogo, listasDePrecios, numeraciones, empaques } = context.input;
  const userId = session.user;
  const [held, holder] = useHeldOrder();
  const { lines, saved, edit } = held;

  const orders = useClientOrders(allPedidos, clientId, selected.codigo);
  const showsNewest = isAdminRole(describeSeller(session, adminUsers).roleId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the end of an edit brings the order as it is stored.
  useLayoutEffect(() => {
    const owner = { userId, clientId, date };
    const { isBeingSent } = holder;
    holder.replace(restoreOrder(holder.latest(), { owner, orders, showsNewest, isBeingSent }));
  }, [holder, userId, clientId, date, orders, showsNewest, edit]);

  const [isEditingMercaderista, setIsEditingMercaderista] = useState(false);
  const [visited, setVisited] = useState({ clientId, date });
  if (visited.clientId !== clientId || visited.date !== date) {
    setVisited({ clientId, date });
    setIsEditingMercaderista(false);
  }

  const handleOpenFacturaForEdit = (order: Pedido | undefined) => {
    const orderClientId = toTrimmedText(order?.clienteId);
    if (!order || !toTrimmedText(order.id) || !orderClientId) {
      showErrorAlert('VENDEDOR_PEDIDO_EDITAR_NO_ENCONTRADO');
      return false;
    }
    if (isRefusedAsDelivered(order)) return false;
    holder.replace(holdForEdit({ userId, clientId: orderClientId, date }, order));
    setSelectedClientId(orderClientId);
    switchSellerScreen('REGISTRAR_VENTA');
    return true;
  };

  const handleEditarFactura = () => {
    const shown = holder.latest();
    // While an edit is being saved the card is locked, and offers this button again.
    if (!shown.saved || shown.edit) return;
    handleOpenFacturaForEdit(allPedidos.find(({ id }) => id === shown.saved?.id));
  };

  const handleCancelarEdicion = () => {
    const shown = holder.latest();
    if (shown.saved) holder.replace(holdSaved(shown, shown.saved, shown.forcedId));
    else holder.change({ isLocked: true });
  };

  const availableCatalog = useAvailableCatalog(catalogo, edit);
  const lineHandlers = useLineHandlers(holder, availableCatalog, context.policy.canEditPrice);
  const ownSales = useDaySales(vendorDataIndex?.vendorOrders, date);
  const allSales = useDaySales(vendorDataIndex?.allOrders, date);
  const completedVisits = context.todayCompletedVisits;
  const day = readClientDay({
    clientId,
    client: selected,
    date,
    ownSales,
    allSales,
    completedVisits,
  });
  const priceList = findOrderPriceList(listasDePrecios, selected.lista_precios, held.priceList);
  const numbering = numeraciones.find(({ activa }) => activa);
  const nextNumber =
    clientId && numbering ? `${numbering.prefijo ?? ''}${numbering.siguienteNum}` : '';

  return {
    ...lineHandlers,
    holder,
    availableCatalog,
    ordenActual: lines,
    detalleFinal: lines,
    totalFinal: sumLineSubtotals(lines),
    isOrdenLocked: held.isLocked,
    facturaNum: saved ? saved.facturaNum || saved.id : nextNumber,
    fechaFactura: saved?.fecha ?? '',
    horaFactura: saved?.hora ?? '',
    editingFacturaId: saved?.id ?? null,
    isEditingFactura: saved !== null,
    visitaComentario: held.comment,
    setVisitaComentario: (comment) => holder.change({ comment }),
    customCreationDate: held.creation,
    overridePriceList: held.priceList,
    isEditingMercaderista,
    setIsEditingMercaderista,
    currentListaPrecios: priceList.name,
    currentListaPreciosId: priceList.id,
    empaques: empaques.length > 0 ? empaques : USUAL_PACKAGINGS,
    visitaCompletadaHoy: held.isLocked || day.isVisited,
    // The index learns of an order some moments after the list.
    hasExistingOrder: day.hasOrder || orders.some(({ fecha }) => fecha === date),
    hasNoVentaToday: day.hasNoSale,
    handleOpenFacturaForEdit,
    handleEditarFactura,
    handleCancelarEdicion,
  };
}
