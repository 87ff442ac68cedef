/*
 * Turns the id of an opened card into its editor and hands it the data and save functions it needs
 * from the hub's props. Ids found in LISTS share one generic list editor; the others have their
 * own case in the switch. Some larger screens load on demand and rely on a Suspense boundary
 * above, which Ajustes provides.
 */
import { lazy } from 'react';
import { companyIdOrNone } from '@/accounting/services/companyActivation';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';
import { roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import { KpiDashboard } from '@/kpi/dashboard/grid/KpiDashboard';
import { CompanyDataView } from '@/settings/company/CompanyDataView';
import { PrintSettingsView } from '@/settings/company/PrintSettingsView';
import type { AjustesProps } from '@/settings/hub/ajustesProps';
import { MasterListEditor } from '@/settings/lists/MasterListEditor';
import { NumberingView } from '@/settings/numbering/NumberingView';
import { OrderStatusesView } from '@/settings/order-states/OrderStatusesView';

/**
 * lazy() expects a module with a default export, so the named export is wrapped as one. It has to
 * stay outside the component: created during a render, it would be a new component type each time
 * and lose its state.
 */
const UsersManagementView = lazy(async () => ({
  default: (await import('@/settings/users/UsersManagementView')).UsersManagementView,
}));
const RolesPermissionsView = lazy(async () => ({
  default: (await import('@/settings/roles/RolesPermissionsView')).RolesPermissionsView,
}));
const SoporteTickets = lazy(async () => ({
  default: (await import('@/settings/support/desk/SoporteTickets')).SoporteTickets,
}));

/** The editor takes ids and fields from the title, letter by letter. */
const LISTS = [
  ['EMPAQUE', 'Empaques', 'empaques', 'setEmpaques'],
  ['CATEGORIAS', 'Categorias', 'categorias', 'setCategorias'],
  ['PRESENTACIONES', 'Presentaciones de Producto', 'presentaciones', 'setPresentaciones'],
  ['ZONAS', 'ZONA / RUTAS', 'rutas', 'setRutas'],
  ['LISTAS_PRECIOS', 'Administrar Listas de Precios', 'listasDePrecios', 'setListasDePrecios'],
  ['FORMAS_PAGO', 'Formas de Pago', 'formasDePago', 'setFormasDePago'],
  ['NO_VENTAS', 'Motivos No Venta', 'motivosNoVenta', 'setMotivosNoVenta'],
  ['MOTIVO_VISITA', 'Motivos de Visita', 'motivosVisita', 'setMotivosVisita'],
  ['CANAL', 'Canales', 'canales', 'setCanales'],
  ['SEGMENTO', 'Segmentos', 'segmentos', 'setSegmentos'],
] as const;

interface AjustesViewProps {
  view: string;
  /**
   * The complete props of the hub; LISTS looks up lists and save functions in it by property name.
   */
  hub: AjustesProps;
  onBack(): void;
}

/** What a card of the hub opens. */
export function AjustesView({ view, hub, onBack }: AjustesViewProps) {
  const { settings, setSettings, roles, currentUser } = hub;
  // For 'ZONAS' this finds the row titled 'ZONA / RUTAS', so the editor gets hub.rutas and saves
  // through hub.setRutas.
  const list = LISTS.find(([id]) => id === view);
  if (list) {
    // LISTS is declared as const, so both names are literal types and the compiler rejects a row
    // that names a property the hub lacks.
    const [, title, items, save] = list;
    // The key starts a new editor for each list, so a half-typed entry does not carry over from
    // one list to another.
    return <MasterListEditor key={view} title={title} items={hub[items]} onSaveItems={hub[save]} />;
  }
  switch (view) {
    case 'USUARIOS':
      return <UsersManagementView roles={roles} currentUser={currentUser} onBack={onBack} />;
    case 'ROLES':
      return (
        <RolesPermissionsView
          roles={roles}
          users={hub.adminUsers}
          currentUser={currentUser}
          onBack={onBack}
        />
      );
    case 'DATOS':
      return <CompanyDataView settings={settings} setSettings={setSettings} onBack={onBack} />;
    case 'IMPRESION':
      return <PrintSettingsView settings={settings} setSettings={setSettings} onBack={onBack} />;
    case 'ESTADOS':
      return (
        <OrderStatusesView
          pedidosStatuses={hub.pedidosStatuses}
          setPedidosStatuses={hub.setPedidosStatuses}
        />
      );
    case 'NUMERACION':
      // The right to configure resolutions is looked up apart from the permission that opens this
      // card, so a user may see the numbering without it.
      return (
        <NumberingView
          numeraciones={hub.numeraciones}
          setNumeraciones={hub.setNumeraciones}
          companyId={companyIdOrNone(settings.companyNit)}
          puedeConfigurarAlegra={roleIdHasAnyPermission(
            currentUser?.roleId,
            ['documentos_electronicos:configurar_resoluciones'],
            roles,
          )}
        />
      );
    case 'KPI_CONFIG':
      // Draws its own header: Ajustes lists this id among the views returned without the hub's
      // frame, which is why onBack has to be passed here.
      return (
        <KpiDashboard
          onBack={onBack}
          forcedContextType="GLOBAL"
          kpis={hub.kpis}
          setKpis={hub.setKpis}
          allPedidos={hub.allPedidos}
          allVisitas={hub.allVisitas}
          allComentarios={hub.allComentarios}
          clientes={hub.clientes}
          catalogo={hub.catalogo}
          adminUsers={hub.adminUsers}
          remuneracionRules={hub.remuneracionRules}
          achievements={hub.achievements}
        />
      );
    case 'SOPORTE_TICKETS':
      return <SoporteTickets currentUser={currentUser} adminUsers={hub.adminUsers} roles={roles} />;
    // An id with neither a row in LISTS nor a case above ends here, for instance one restored from
    // a history entry. A new card therefore needs one or the other.
    default:
      return (
        <SectionPlaceholderCard viewName={view.replace('_', ' ')}>
          <p className="muted">(Vista no definida)</p>
        </SectionPlaceholderCard>
      );
  }
}
