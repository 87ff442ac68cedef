import type { ClientLogOperations } from '@/clients/log/clientLogOperations';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { resolveMessage } from '@/core/messages/messageCatalog';
import type { MerchandiserVisitHandlers } from '@/merchandiser/visits/visitHandlers';
import type {
  AdminOrderHandlers,
  AdminOrderState,
} from '@/orders/admin-editor/useAdminOrderHandlers';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';
import type { SaveFacturaCompra } from '@/purchasing/services/useSavePurchaseInvoice';
import type { AppHandlerContext } from '@/shell/app/appHandlerContext';
import { SIMULATED_USERS } from '@/shell/data/defaults';

/** What the subsystems build for the App, which hands it to the homes. */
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

// A subsystem's hook is taken up as soon as its file exists.
const hooks = import.meta.glob<Record<string, unknown>>(
  [
    '/src/clients/log/clientLogOperations.ts',
    '/src/products/persistence/catalogPersistence.ts',
    '/src/orders/admin-editor/useAdminOrderHandlers.ts',
    '/src/merchandiser/visits/visitHandlers.ts',
    '/src/purchasing/services/useSavePurchaseInvoice.ts',
    '/src/routes/services/openMapsRoute.ts',
  ],
  { eager: true },
);

function hookOf<Result>(file: string, name: string, missing: Result) {
  const hook = hooks[`/src/${file}.ts`]?.[name];
  return (hook ?? (() => missing)) as (app: AppHandlerContext) => Result;
}

const refuse = () => showWarningAlert('VENDEDOR_FUNCION_NO_IMPLEMENTADA');

const refuseWithFalse = async () => {
  refuse();
  return false;
};

const refuseAndReject = async () => {
  refuse();
  throw new Error(resolveMessage('VENDEDOR_FUNCION_NO_IMPLEMENTADA'));
};

const useClientLogOperations = hookOf<ClientLogOperations>(
  'clients/log/clientLogOperations',
  'useClientLogOperations',
  { onAddComentario: refuseAndReject, onDeleteComentario: refuseAndReject },
);

const useCatalogSaver = hookOf<SetCatalogo>(
  'products/persistence/catalogPersistence',
  'useCatalogSaver',
  refuseAndReject,
);

const useAdminOrderHandlers = hookOf<AdminOrderState & AdminOrderHandlers>(
  'orders/admin-editor/useAdminOrderHandlers',
  'useAdminOrderHandlers',
  {
    editingPedidoId: null,
    editingPedidoClienteId: null,
    setEditingPedidoClienteId: refuse,
    editingPedidoCreadoPor: SIMULATED_USERS[0].id,
    setEditingPedidoCreadoPor: refuse,
    ordenActual: [],
    setOrdenActual: refuse,
    visitaComentario: '',
    setVisitaComentario: refuse,
    orderSheet: { date: '', time: '' },
    changeOpenedOrder: refuse,
    isAdminOrdenLocked: false,
    setIsAdminOrdenLocked: refuse,
    nextFacturaNum: null,
    handleAdminAddPedido: refuse,
    handleAdminEditPedido: refuse,
    handleAdminSaveNewPedido: async () => refuse(),
    handleAdminSavePedido: async () => refuse(),
    handleAdminCloseEditor: refuse,
    onDeletePedido: refuse,
    onDeletePedidos: refuseAndReject,
    onUpdatePedidoStatus: refuseWithFalse,
    onUpdatePedidoVendedor: refuse,
  },
);

const useMerchandiserVisitHandlers = hookOf<MerchandiserVisitHandlers>(
  'merchandiser/visits/visitHandlers',
  'useMerchandiserVisitHandlers',
  { onCompleteVisit: refuseWithFalse, onSaveVisit: refuseWithFalse },
);

const useSavePurchaseInvoice = hookOf<SaveFacturaCompra>(
  'purchasing/services/useSavePurchaseInvoice',
  'useSavePurchaseInvoice',
  refuseAndReject,
);

const useOpenMapsRoute = hookOf<() => void>(
  'routes/services/openMapsRoute',
  'useOpenMapsRoute',
  refuse,
);

/** Comes with the first download. */
const [fetchClientsCsv] = Object.values(
  import.meta.glob<Pick<typeof import('@/clients/bulk/clientsCsv'), 'downloadClientsCsv'>>(
    '/src/clients/bulk/clientsCsv.ts',
  ),
);

export function useSubsystemHandlers(app: AppHandlerContext): SubsystemHandlers {
  return {
    ...useClientLogOperations(app),
    ...useAdminOrderHandlers(app),
    ...useMerchandiserVisitHandlers(app),
    setCatalogo: useCatalogSaver(app),
    saveFacturaCompra: useSavePurchaseInvoice(app),
    handleOpenMapsRoute: useOpenMapsRoute(app),
    async handleAdminDownloadClients() {
      if (!fetchClientsCsv) return refuse();
      try {
        (await fetchClientsCsv()).downloadClientsCsv(app.clientes);
      } catch (error) {
        showErrorAlert(getErrorText(error));
      }
    },
  };
}
