import { resolveMessage } from '@/core/messages/messageCatalog';

// Writes of other subsystems, whose code is fetched when somebody first saves.

const files = import.meta.glob<Record<string, unknown>>([
  '/src/clients/record/clientSaveService.ts',
  '/src/purchasing/services/deletePurchaseInvoice.ts',
]);

function lateService<Args extends unknown[]>(
  file: string,
  name: string,
): (...args: Args) => Promise<void> {
  return async (...args) => {
    const module = await files[`/src/${file}.ts`]?.();
    if (!module) throw new Error(resolveMessage('VENDEDOR_FUNCION_NO_IMPLEMENTADA'));
    await (module[name] as (...args: Args) => Promise<void>)(...args);
  };
}

type ClientSaveService = typeof import('@/clients/record/clientSaveService');
type DeletionService = typeof import('@/purchasing/services/deletePurchaseInvoice');

export const guardarCliente = lateService<Parameters<ClientSaveService['guardarCliente']>>(
  'clients/record/clientSaveService',
  'guardarCliente',
);

export const eliminarFacturaCompra = lateService<
  Parameters<DeletionService['eliminarFacturaCompra']>
>('purchasing/services/deletePurchaseInvoice', 'eliminarFacturaCompra');
