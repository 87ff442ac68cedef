/*
 * Decides whether the user may see the current screen and draws either the screen or a refusal.
 * The props are first gathered with permissions, navigation and derived lists into one context,
 * which the layout shell, the router and the builders of screen props all receive. The rule of the
 * screen is then checked in a fixed order: first whether the role is found, then whether it
 * passes. A screen without a rule goes straight to the router. The hooks run before these early
 * returns, since React needs the same hooks at every render.
 */
import { memo } from 'react';
import type { DashboardContext } from '@/admin/dashboard/dashboardContext';
import { useAdminNavigation } from '@/admin/dashboard/useAdminNavigation';
import { useClassifiedClients } from '@/admin/dashboard/useClassifiedClients';
import { useNewContact } from '@/admin/dashboard/useNewContact';
import { useProviderContext } from '@/admin/dashboard/useProviderContext';
import { useRouteSummaries } from '@/admin/dashboard/useRouteSummaries';
import { useZoneNames } from '@/admin/dashboard/useZoneNames';
import { ViewRouter } from '@/admin/dashboard/ViewRouter';
import { AdminLayoutShell } from '@/admin/layout/AdminLayoutShell';
import { prefetchScreenIds, visibleMenuItems } from '@/admin/registry/adminMenu';
import { ruleForScreen } from '@/admin/registry/screenPermissionRules';
import { useDashboardPermissions } from '@/admin/registry/useDashboardPermissions';
import { useIdlePrefetch } from '@/admin/registry/useIdlePrefetch';
import type { ClientLogOperations } from '@/clients/log/clientLogOperations';
import { AccessDenied, type AccessDeniedProps } from '@/controls/AccessDenied';
import type { OpenMap, SaveCliente, SaveVisit } from '@/controls/app/handlerTypes';
import type { ScreenId } from '@/controls/navigation/screenIds';
import type { ShowSavedOrder } from '@/core/history/useOrdersStore';
import type { Cliente } from '@/core/records/cliente';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { PayListsRead } from '@/kpi/dashboard/payroll/IncentivesPayrollView';
import type {
  AdminOrderHandlers,
  AdminOrderState,
} from '@/orders/admin-editor/useAdminOrderHandlers';
import type { LogInventoryChange } from '@/products/costing/inventoryLog';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';
import type { SaveFacturaCompra } from '@/purchasing/services/useSavePurchaseInvoice';
import { useDatosAdministracion } from '@/shell/data/masterData/useDatosAdministracion';
import type { SharedLists, SharedSavers, SharedStateSetters } from '@/shell/data/sharedData';
import type { VisitaSugerida } from '@/shell/handlers/suggestedVisits';
import type { ClientHandlers } from '@/shell/handlers/useClientHandlers';
import type { PurchaseInvoiceHandlers } from '@/shell/handlers/usePurchaseInvoiceHandlers';
import type { VisitHandlers } from '@/shell/handlers/useVisitHandlers';

/** All that the App hands to the dashboard; its screens get theirs from here and read no other state of the App. */
export interface AdminDashboardProps
  extends SharedLists,
    SharedSavers,
    SharedStateSetters,
    AdminOrderState,
    AdminOrderHandlers,
    ClientLogOperations,
    Omit<ClientHandlers, 'onSaveCliente'>,
    VisitHandlers,
    Omit<PurchaseInvoiceHandlers, 'establecerFacturaSeleccionada'> {
  adminView: ScreenId;
  /** Shows a screen at once; the dashboard itself loads the screen's code first. */
  setAdminView(next: ScreenId | ((current: ScreenId) => ScreenId)): void;
  /**
   * The App's own way back. Closing a client's indicators falls back on it when no screen of the
   * dashboard opened them.
   */
  goBackAdmin(): void;
  /** "" for none. */
  selectedClientId: string;
  setSelectedClientId(clientCode: string): void;
  /**
   * Undefined both without a selection and for a code that isn't in the list; selectedClientId
   * tells the two apart.
   */
  selected?: Cliente;

  currentUser: AdminUser;
  /** The user's role was deleted; one that is on its way isn't. */
  isRoleDeleted: boolean;
  onLogout(): void;
  mobileHeaderMenuOpen: boolean;
  /**
   * Called when the view changes to another screen, not when the first one is drawn.
   */
  onCloseMobileHeaderMenu(): void;

  onEnsureFullData(): Promise<void>;
  payListsRead: PayListsRead;
  allPedidos: Pedido[];
  onPedidoGuardado: ShowSavedOrder;
  allVisitas: VisitaCliente[];
  allComentarios: ClienteComentario[];
  displayedRoute: VisitaSugerida[];

  setCatalogo: SetCatalogo;
  logInventoryChange: LogInventoryChange;
  saveFacturaCompra: SaveFacturaCompra;
  handleSaveCliente: SaveCliente;
  handleAdminDownloadClients(): void;
  onSaveVisit: SaveVisit;
  onOpenMap: OpenMap;
  onViewLocation(clientCode: string): void;
}

/**
 * Permissions and navigation come first because the hooks for suppliers and new contacts take
 * parts of them. The purchase invoices are copied with their lines under a second name: one with
 * `lineas: [a, b]` also has `items: [a, b]`, the same array, so a change made inside it would show
 * under both names.
 */
function useDashboardContext(props: AdminDashboardProps): DashboardContext {
  const { adminView, clientes, allPedidos } = props;
  const permissions = useDashboardPermissions(props.currentUser, props.roles);
  const navigation = useAdminNavigation(props);
  const datosAdministracion = useDatosAdministracion();
  return {
    props,
    permissions,
    navigation,
    provider: useProviderContext(permissions, navigation.navigateAdminView),
    newContact: useNewContact(adminView, navigation.navigateWithClient),
    datosAdministracion,
    esMovil: useIsMobile(),
    classifiedClients: useClassifiedClients(adminView, clientes, allPedidos),
    allFacturasCompra: datosAdministracion.facturasCompra.map((invoice) => ({
      ...invoice,
      items: invoice.lineas,
    })),
    zoneNames: useZoneNames(adminView),
  };
}

/** The refusal's button. Back from the home leads to the home, so there it opens the first screen of the menu. */
function wayOut({ props, permissions, navigation }: DashboardContext): AccessDeniedProps {
  // Elsewhere than on the home, the ordinary way back will do and keeps the button's default
  // label.
  if (props.adminView !== 'DASHBOARD') return { onBack: navigation.goBackAdminView };
  // LOGOUT is passed over because it is an entry of the menu but no screen. For a menu of
  // "Contactos" and "Salir" the button reads "Contactos"; with the way out alone there is no entry
  // and the refusal gets no button action.
  const entry = visibleMenuItems('DASHBOARD', permissions.userHasAny).find(
    ({ view }) => view !== 'LOGOUT',
  );
  if (!entry) return {};
  return { onBack: () => void navigation.navigateAdminView(entry.view), backLabel: entry.label };
}

/** Home of every role that has no home of its own. The App is drawn far more often than it has news for a screen. */
export const AdminDashboard = memo(function AdminDashboard(props: AdminDashboardProps) {
  const dashboard = useDashboardContext(props);
  const { permissions } = dashboard;
  // Takes the ids from what the user's permissions allow, so the code of screens that the menu
  // withholds isn't asked for ahead of time.
  useIdlePrefetch(prefetchScreenIds(permissions.userHasAny));
  // The condition is an argument and not an `if` around the call, which would change the order of
  // the hooks once the role arrives.
  useRouteSummaries(permissions.roleFound && permissions.userHasAny('visitas:ver'));

  // The rule depends on more than the view: a locked order and an invoice under edit can change
  // what is required. The comparison is strictly with null, so null is the one value that means no
  // invoice is being edited.
  const rule = ruleForScreen(props.adminView, {
    isAdminOrdenLocked: props.isAdminOrdenLocked,
    editingPurchaseInvoice: props.editingFacturaCompra !== null,
  });
  // Stands before the permission check so that a missing role gets its own answer: a message
  // without a way out if it was deleted, an empty shell if it has yet to arrive. The refusal below
  // would otherwise be the answer to both.
  if (rule && !permissions.roleFound) {
    return (
      <AdminLayoutShell dashboard={dashboard} showUnifiedHeader={false}>
        {/* One that is on its way refuses nothing yet. */}
        {props.isRoleDeleted && (
          <AccessDenied message="El rol de tu usuario ya no existe. Pide al administrador que te asigne otro." />
        )}
      </AdminLayoutShell>
    );
  }
  if (rule && !permissions.passesRule(rule)) {
    return (
      <AdminLayoutShell dashboard={dashboard} showUnifiedHeader={false}>
        <AccessDenied {...wayOut(dashboard)} />
      </AdminLayoutShell>
    );
  }
  return <ViewRouter dashboard={dashboard} />;
});

export default AdminDashboard;
