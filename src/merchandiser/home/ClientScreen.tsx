/*
 * Shows the client form, empty for a new client or filled with the active one, and a placeholder
 * when there is neither. Zone names are loaded through a module-level cache that outlives the
 * screen. Saving goes through the handler from the props, with a move to the visit list added
 * after a creation.
 */
import { useRead } from '@/controls/useRead';
import type { Cliente } from '@/core/records/cliente';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { loadZoneNames } from '@/routes/zones/zoneNames';
import { SellerClientEditor } from '@/seller/screens/SellerClientEditor';
import { ClientRequiredPlaceholder } from './ClientRequiredPlaceholder';
import type { MerchandiserScreenProps } from './useMerchandiserHome';

let knownZones: { id: string; nombre: string }[] | undefined;

/** One read in the page's life, unless it fails. */
async function readZones() {
  // Assigned only once the load succeeds, so a failure leaves the cache empty and the next call
  // tries again.
  knownZones ??= await loadZoneNames();
  return knownZones;
}

/** The form of the chosen client, or of a new one. */
export function ClientScreen({ home }: MerchandiserScreenProps) {
  const { props, navigation } = home;
  const { activeClient, navigate } = navigation;
  const isNew = navigation.screen === 'CREAR_CLIENTE';
  const isMobile = useIsMobile();
  const zones = useRead('zones', readZones, {
    onFailure: (error) =>
      console.error('Error cargando rutas/zonas para ClientesView (mercaderista):', error),
  });
  // Stands after the hooks, which React needs to run in the same order on every drawing.
  if (!isNew && !activeClient)
    return (
      <ClientRequiredPlaceholder
        title="Cliente"
        hint="Seleccione primero un cliente para abrir su formulario."
      />
    );

  const onSaveCliente = async (client: Partial<Cliente>) => {
    const isSaved = await props.onSaveCliente(client);
    // A failed save keeps the form open with its entries, and a saved edit does not navigate
    // either.
    if (isSaved && isNew) navigate('VISITA');
    return isSaved;
  };
  return (
    <SellerClientEditor
      home={{ ...props, onSaveCliente }}
      isLayer={isMobile}
      cliente={isNew ? null : activeClient}
      isEditing={isNew || navigation.formMode === 'edit'}
      zonas={zones.data}
      vendedores={props.adminUsers.map(({ id, username }) => ({ id, nombre: username }))}
      onClose={() => navigate(isNew ? 'VISITA' : navigation.returnScreen)}
    />
  );
}
