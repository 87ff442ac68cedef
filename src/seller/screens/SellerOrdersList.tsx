import { todayLocalISODate } from '@/core/calendar/calendarDates';
import type { Pedido } from '@/core/records/orderRecord';
import { firstFilledText } from '@/core/text/trimmedText';
import { findUserByIdentifier } from '@/core/users/userNames';
import type { OrderRowPermissions } from '@/orders/list/orderRowPermissions';
import { PedidosList } from '@/orders/list/PedidosList';
import type { SellerController } from '@/seller/controller/sellerController';
import {
  filterOrdersByClientAliases,
  selectedClientAliases,
} from '@/seller/identity/clientIdentity';
import type { ScreenMemory } from '@/seller/screens/useScreenMemory';
import { ViewedOrderPanel } from '@/seller/screens/ViewedOrderPanel';

export interface SellerOrdersListProps {
  controller: SellerController;
  memory: ScreenMemory;
}

const NO_STATES: string[] = [];

/** A seller changes only the orders of today, and the state of none. */
function sellerRights({ fecha, fechaPedido }: Pedido): OrderRowPermissions {
  const isOfToday = firstFilledText(fecha, fechaPedido).slice(0, 10) === todayLocalISODate();
  return { canEdit: isOfToday, canComment: isOfToday, canChangeStatus: false };
}

/** Every order that the home holds, or those of the selected client. */
export function SellerOrdersList({ controller, memory }: SellerOrdersListProps) {
  const { selected, selectedClientId, currentScreen, props: home } = controller;
  const { allPedidos } = home;
  const { viewedOrderId, setViewedOrderId } = memory;

  const aliases = selectedClientAliases(selectedClientId, selected);
  const isNarrowed = currentScreen === 'PEDIDOS_CLIENTE' && aliases.length > 0;
  const orders = isNarrowed ? filterOrdersByClientAliases(allPedidos, aliases) : allPedidos;
  const viewed = viewedOrderId ? allPedidos.find(({ id }) => id === viewedOrderId) : undefined;

  const edit = (orderId: string) => {
    const order = orders.find(({ id }) => id === orderId);
    if (order?.clienteId) controller.handleOpenFacturaForEdit(order);
  };
  const add = () => {
    const code = firstFilledText(selected.codigo, selectedClientId);
    if (code) controller.handleNavigation('REGISTRAR_VENTA', code);
    else controller.handleNavigation('RUTA');
  };

  return (
    <div className="vendedor-pedidos-scroll layout-stack-lg">
      {viewed && (
        <ViewedOrderPanel
          key={viewed.id}
          order={viewed}
          clientes={home.clientes}
          catalogo={home.catalogo}
          onClose={() => setViewedOrderId('')}
        />
      )}
      <div className="mis-facturas-wrap">
        <PedidosList
          pedidos={orders}
          onPedidoGuardado={home.onPedidoGuardado}
          onView={setViewedOrderId}
          onEdit={edit}
          onAdd={add}
          getRowPermissions={sellerRights}
          estadosDePedido={NO_STATES}
          appSettings={home.appSettings}
          formasDePago={home.formasDePago}
          catalogo={home.catalogo}
          clientes={home.clientes}
          adminUsers={home.adminUsers}
          currentUser={findUserByIdentifier(home.adminUsers, home.session.user)}
          showAddButton
          showElectronicInvoiceAction={false}
          showSecondaryDownloadButton={false}
        />
      </div>
    </div>
  );
}
