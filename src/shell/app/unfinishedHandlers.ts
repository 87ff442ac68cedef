/*
 * Supplies a complete set of handlers of which most show the not-implemented alert, some do
 * nothing and a few change the screen. The types gather what the map, client, visit, invoice and
 * order parts expect, so homeProps can pass the groups on. Lasting effects go only through vistas;
 * no record is saved or deleted here. Which answer a handler gives depends on what its caller
 * expects back: nothing, a promise, or a promise of success.
 */
import type { ClientLogOperations } from '@/clients/log/clientLogOperations';
import { showErrorAlert } from '@/core/messages/alertService';
import type { MerchandiserVisitHandlers } from '@/merchandiser/visits/visitHandlers';
import type {
  AdminOrderHandlers,
  AdminOrderState,
} from '@/orders/admin-editor/useAdminOrderHandlers';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';
import type { SaveFacturaCompra } from '@/purchasing/services/useSavePurchaseInvoice';
import type { LogInventoryChange } from '@/shell/handlers/inventoryLog';
import type { VisitaSugerida } from '@/shell/handlers/suggestedVisits';
import type { ClientHandlers } from '@/shell/handlers/useClientHandlers';
import type { MapModalState } from '@/shell/handlers/useMapModal';
import type { PurchaseInvoiceHandlers } from '@/shell/handlers/usePurchaseInvoiceHandlers';
import type { VisitHandlers } from '@/shell/handlers/useVisitHandlers';
import type { MainViews } from '@/shell/navigation/useMainViews';

/**
 * A required member added to one of the four joined types fails the type check in
 * unfinishedHandlers until it gets a value there.
 */
export interface SubsystemHandlers
  extends AdminOrderState,
    AdminOrderHandlers,
    ClientLogOperations,
    MerchandiserVisitHandlers {
  setCatalogo: SetCatalogo;
  saveFacturaCompra: SaveFacturaCompra;
  handleOpenMapsRoute(): void;
  handleAdminDownloadClients(): void;
}

/**
 * Kept in groups, because homeProps takes single members out of some of them before it spreads the
 * rest.
 */
export interface Handlers {
  mapa: MapModalState;
  clientes: ClientHandlers;
  visitas: VisitHandlers;
  facturasCompra: PurchaseInvoiceHandlers;
  subsistemas: SubsystemHandlers;
  logInventoryChange: LogInventoryChange;
  visitasSugeridas: VisitaSugerida[];
}

const refuse = () => showErrorAlert('VENDEDOR_FUNCION_NO_IMPLEMENTADA');
/**
 * For callers that expect a promise; it resolves without a value once the alert has been asked
 * for.
 */
const refuseLater = async () => refuse();
/**
 * For callers that read the outcome: false tells them that nothing was saved, so a refusal isn't
 * taken for success.
 */
const refuseSave = async () => {
  refuse();
  return false;
};
/**
 * Silent, for setters and for closing: the values beside them are fixed, so there is nothing to
 * change.
 */
const nothing = () => {};

/** Operations that aren't part of the application yet say so. */
export function unfinishedHandlers(vistas: MainViews): Handlers {
  // Makes one handler for each view: open("CLIENTE_KPI") called with "C-7" selects that client and
  // then switches the admin's view. The client comes first, so it has been chosen when the switch
  // is asked for.
  const open = (view: string) => (clientCode: string) => {
    vistas.establecerClienteSeleccionadoId(clientCode);
    vistas.establecerVistaAdministrativa(view);
  };
  // A null client keeps ClientMapDialog from drawing, and so from fetching the map's code. The
  // other state is as fixed: no order or invoice is being edited, and no visits are suggested.
  return {
    mapa: {
      client: null,
      mode: 'view',
      onClose: nothing,
      onOpenMap: refuse,
      handleOpenClientMap: refuse,
      onViewLocation: refuse,
    },
    clientes: {
      onSaveCliente: refuseSave,
      onDeleteClient: refuse,
      onViewComentarios: open('CLIENTE_COMENTARIOS'),
      onViewClient: open('CLIENTES_VIEW_ONLY'),
      onViewVisitas: open('CLIENTE_VISITAS_LIST'),
      onViewClientKpi: open('CLIENTE_KPI'),
      handleAdminEditClient: open('CLIENTES_EDIT'),
      handleAdminViewInvoices: open('CLIENTE_FACTURAS'),
    },
    visitas: { onUpdateVisitaStatus: refuseLater, onDeleteVisita: refuse },
    facturasCompra: {
      selectedFacturaCompra: null,
      editingFacturaCompra: null,
      establecerFacturaSeleccionada: nothing,
      onViewFacturaCompra: refuse,
      onEditFacturaCompra: refuse,
      onCancelEditFacturaCompra: refuse,
      onDeleteFacturaCompra: refuseLater,
    },
    subsistemas: {
      editingPedidoId: null,
      editingPedidoClienteId: null,
      editingPedidoCreadoPor: 'vendedor',
      ordenActual: [],
      visitaComentario: '',
      isAdminOrdenLocked: false,
      nextFacturaNum: null,
      setEditingPedidoClienteId: nothing,
      setEditingPedidoCreadoPor: nothing,
      setOrdenActual: nothing,
      setVisitaComentario: nothing,
      setIsAdminOrdenLocked: nothing,
      handleAdminAddPedido: refuse,
      handleAdminEditPedido: refuse,
      handleAdminSaveNewPedido: refuseLater,
      handleAdminSavePedido: refuseLater,
      // Closing does work: it goes to the list of orders and shows no alert.
      handleAdminCloseEditor: () => vistas.establecerVistaAdministrativa('PEDIDOS_LIST'),
      onDeletePedido: refuse,
      onDeletePedidos: refuseLater,
      onUpdatePedidoStatus: refuseSave,
      onUpdatePedidoVendedor: refuse,
      onAddComentario: refuseLater,
      onDeleteComentario: refuseLater,
      onCompleteVisit: refuseSave,
      onSaveVisit: refuseSave,
      setCatalogo: refuseLater,
      saveFacturaCompra: refuseLater,
      handleOpenMapsRoute: refuse,
      handleAdminDownloadClients: refuse,
    },
    logInventoryChange: refuseLater,
    visitasSugeridas: [],
  };
}
