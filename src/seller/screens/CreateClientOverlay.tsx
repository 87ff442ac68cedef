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
  return (
    <SellerClientEditor
      home={home}
      isLayer
      isEditing
      zonas={memory.zones}
      vendedores={sellerOptionsForNewClient(home.adminUsers, home.session.user)}
      onClose={() => controller.setShowCrearClienteModal(false)}
    />
  );
}
