// Writes of other subsystems, whose code is fetched when somebody first saves.

type ClientSaveService = typeof import('@/clients/record/clientSaveService');

export const guardarCliente: ClientSaveService['guardarCliente'] = async (...args) =>
  (await import('@/clients/record/clientSaveService')).guardarCliente(...args);

type DeletionService = typeof import('@/purchasing/services/deletePurchaseInvoice');

export const eliminarFacturaCompra: DeletionService['eliminarFacturaCompra'] = async (...args) =>
  (await import('@/purchasing/services/deletePurchaseInvoice')).eliminarFacturaCompra(...args);
