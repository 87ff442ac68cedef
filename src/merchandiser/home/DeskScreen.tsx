/*
 * Shows the order desk in one of its views once two conditions hold: the returns view needs the
 * right to manage returns, and every view needs an active client. Otherwise a placeholder says
 * what is missing. The desk receives the home's props, the user's rights and the callbacks that
 * open the client form.
 */
import { usePermissions } from '@/core/permissions/usePermissions';
import { MerchandiserOrderDesk } from '@/merchandiser/desk/MerchandiserOrderDesk';
import { ClientRequiredPlaceholder } from './ClientRequiredPlaceholder';
import type { MerchandiserDeskView } from './merchandiserScreens';
import type { MerchandiserScreenProps } from './useMerchandiserHome';

/**
 * The second text finishes the sentence "Seleccione un cliente en la pestaña VISITA para …", hence
 * its small initial and full stop. The `Record` type makes a new view without an entry a type
 * error.
 */
const WITHOUT_CLIENT: Record<MerchandiserDeskView, [title: string, purpose: string]> = {
  SUGERIDO: ['Pedido Sugerido', 'ver su historial y generar un pedido sugerido.'],
  HISTORIAL: ['Historial de Compras', 'consultar su historial de compras.'],
  FACTURAR: ['Facturar Pedido', 'crear una factura.'],
  CAMBIOS_DEVOLUCIONES: ['Cambios y Devoluciones', 'gestionar cambios y devoluciones del pedido.'],
  NO_VENTA: ['Registrar No Venta', 'registrar una No Venta.'],
};

export function DeskScreen({
  home,
  view,
}: MerchandiserScreenProps & { view: MerchandiserDeskView }) {
  const { has, hasFullAccess } = usePermissions();
  const { props, policy, navigation, profile } = home;
  // Checked before the client, so a user without the right is not asked to choose one in vain.
  if (view === 'CAMBIOS_DEVOLUCIONES' && !policy.canManageReturns)
    return <ClientRequiredPlaceholder title="Acceso restringido" />;
  if (!navigation.activeClient) {
    const [title, purpose] = WITHOUT_CLIENT[view];
    return (
      <ClientRequiredPlaceholder
        title={title}
        hint={`Seleccione un cliente en la pestaña VISITA para ${purpose}`}
      />
    );
  }
  // Not passed on for NO_VENTA: there the condition yields false, and spreading false adds no
  // props.
  const rights = {
    ...policy,
    hasFullAccess,
    canCreateOrders: has('pedidos:crear'),
    canEditOrders: has('pedidos:editar'),
    currentUser: profile,
  };
  return (
    <MerchandiserOrderDesk
      {...props}
      {...(view !== 'NO_VENTA' && rights)}
      viewMode={view}
      selectedCliente={navigation.activeClient}
      onOpenClientView={() => navigation.openClientForm('view')}
      onOpenClientEdit={() => navigation.openClientForm('edit')}
    />
  );
}
