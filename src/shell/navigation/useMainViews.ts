import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { readOwnNavState } from '@/controls/navigation/appNavState';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { readScopedItem, writeScopedItem } from '@/core/storage/scopedStorage';
import type { RoleCategory } from '@/core/users/roleCategories';

/** What each home shows; all start with "DASHBOARD". */
export interface MainViews {
  vistaAdministrativa: ScreenId;
  establecerVistaAdministrativa: Dispatch<SetStateAction<ScreenId>>;
  /** Code of the client that the administrative client screens show; "" for none. */
  clienteSeleccionadoId: string;
  establecerClienteSeleccionadoId(clientCode: string): void;
  pantallaVendedor: string;
  establecerPantallaVendedor(screen: string): void;
  pantallaMercaderista: string;
  establecerPantallaMercaderista(screen: string): void;
}

const SELLER_SCREEN = 'app_vendor_current_screen_v1';

/** A reload inside a card of the settings opens that card again. */
function readSettingsEntry() {
  const entry = readOwnNavState('admin');
  return entry?.adminView === 'AJUSTES' && entry.adminModule === 'AJUSTES' ? entry : null;
}

export function useMainViews(input: {
  usuarioSesion: string | null;
  categoriaRol: RoleCategory | null;
}): MainViews {
  const [reloaded] = useState(readSettingsEntry);
  const [adminView, setAdminView] = useState<ScreenId>(reloaded ? 'AJUSTES' : 'DASHBOARD');
  const [clientCode, setClientCode] = useState(reloaded?.selectedClientId ?? '');
  const [sellerScreen, setSellerScreen] = useState('DASHBOARD');
  const [merchandiserScreen, setMerchandiserScreen] = useState('DASHBOARD');

  // A seller who reloads the page in front of a customer goes on where they were.
  const seller = input.categoriaRol === 'vendedor' ? input.usuarioSesion : null;
  const [lastSeller, setLastSeller] = useState<string | null>(null);
  if (seller !== lastSeller) {
    setLastSeller(seller);
    const remembered = seller && readScopedItem(SELLER_SCREEN);
    if (remembered) setSellerScreen(remembered);
  }
  useEffect(() => {
    if (seller) writeScopedItem(SELLER_SCREEN, sellerScreen);
  }, [seller, sellerScreen]);

  return {
    vistaAdministrativa: adminView,
    establecerVistaAdministrativa: setAdminView,
    clienteSeleccionadoId: clientCode,
    establecerClienteSeleccionadoId: setClientCode,
    pantallaVendedor: sellerScreen,
    establecerPantallaVendedor: setSellerScreen,
    pantallaMercaderista: merchandiserScreen,
    establecerPantallaMercaderista: setMerchandiserScreen,
  };
}
