import {
  type ClientLogOperations,
  useClientLogOperations,
} from '@/clients/log/clientLogOperations';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { requireLists } from '@/controls/app/awaitedLists';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import {
  type MerchandiserVisitHandlers,
  useMerchandiserVisitHandlers,
} from '@/merchandiser/visits/visitHandlers';
import {
  type AdminOrderHandlers,
  type AdminOrderState,
  useAdminOrderHandlers,
} from '@/orders/admin-editor/useAdminOrderHandlers';
import { type SetCatalogo, useCatalogSaver } from '@/products/persistence/catalogPersistence';
import {
  type SaveFacturaCompra,
  useSavePurchaseInvoice,
} from '@/purchasing/services/useSavePurchaseInvoice';
import { useOpenMapsRoute } from '@/routes/services/openMapsRoute';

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

/** Its code comes with the first download. */
async function downloadClients({ clientes, awaitedLists }: AppHandlerContext): Promise<void> {
  try {
    requireLists(awaitedLists, 'clients');
    (await import('@/clients/bulk/clientsCsv')).downloadClientsCsv(clientes);
  } catch (error) {
    showErrorAlert(getErrorText(error));
  }
}

export function useSubsystemHandlers(app: AppHandlerContext): SubsystemHandlers {
  return {
    ...useClientLogOperations(app),
    ...useAdminOrderHandlers(app),
    ...useMerchandiserVisitHandlers(app),
    setCatalogo: useCatalogSaver(app),
    saveFacturaCompra: useSavePurchaseInvoice(app),
    handleOpenMapsRoute: useOpenMapsRoute(app),
    handleAdminDownloadClients: () => downloadClients(app),
  };
}
