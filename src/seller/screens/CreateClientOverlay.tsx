import type { SaveCliente } from '@/controls/app/handlerTypes';
import type { SellerController } from '@/seller/controller/sellerController';
import { SellerClientEditor } from '@/seller/screens/SellerClientEditor';
import { sellerOptionsForNewClient } from '@/seller/screens/sellerChoices';
import type { ScreenMemory } from '@/seller/screens/useScreenMemory';

export interface CreateClientOverlayProps {
  controller: SellerController;
  memory: ScreenMemory;
}

/** The editor for a new client, over the current screen. */
export function CreateClientOverlay({ controller, memory }: CreateClientOverlayProps) {
  const home = controller.props;
  if (!controller.showCrearClienteModal) return null;
  const onSaveCliente: SaveCliente = async (client) => {
    const isSaved = await home.onSaveCliente(client);
    // No route lists the new client yet, and "FACTURAR" would open the order of the one before.
    if (isSaved) controller.setSelectedClientId(client.codigo ?? '');
    return isSaved;
  };
  return (
    <SellerClientEditor
      home={{ ...home, onSaveCliente }}
      isLayer
      isEditing
      zonas={memory.zones}
      vendedores={sellerOptionsForNewClient(home.adminUsers, home.session.user)}
      onClose={() => controller.closeNewClient()}
    />
  );
}
