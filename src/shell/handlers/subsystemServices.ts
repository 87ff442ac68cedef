import { resolveMessage } from '@/core/messages/messageCatalog';

// Writes of other subsystems, whose code is fetched when somebody first saves.

type ClientSaveService = typeof import('@/clients/record/clientSaveService');

export const guardarCliente: ClientSaveService['guardarCliente'] = async (...args) =>
  (await import('@/clients/record/clientSaveService')).guardarCliente(...args);

type DeletionService = typeof import('@/purchasing/services/deletePurchaseInvoice');

/** Refuses until that service is built. */
export const eliminarFacturaCompra: DeletionService['eliminarFacturaCompra'] = async () => {
  throw new Error(resolveMessage('VENDEDOR_FUNCION_NO_IMPLEMENTADA'));
};
