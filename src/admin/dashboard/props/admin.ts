/*
 * Builds the props of the home, data entry, the reports and a client's visits out of the
 * dashboard's context. What a role may not do is passed as undefined in place of the operation,
 * and a builder that lacks its client returns null, which the router answers with a card.
 */
import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';

export const adminPanelProps: ScreenPropsBuilders<
  'DASHBOARD' | 'DATA_ENTRY' | 'REPORTES' | 'CLIENTE_VISITAS_LIST'
> = {
  // Takes the navigation that loads a screen's code first, not the App's immediate setter of the
  // same name. Switching role is a logout.
  DASHBOARD: ({ props, navigation }) => ({
    setAdminView: navigation.navigateAdminView,
    allPedidos: props.allPedidos,
    allVisitas: props.allVisitas,
    kpis: props.kpis,
    clientes: props.clientes,
    catalogo: props.catalogo,
    adminUsers: props.adminUsers,
    currentUser: props.currentUser,
    roles: props.roles,
    onSwitchRole: props.onLogout,
    onEnsureFullData: props.onEnsureFullData,
  }),

  DATA_ENTRY: () => ({}),

  REPORTES: ({ props, navigation, allFacturasCompra }) => ({
    onBack: navigation.goBackAdminView,
    nit: props.appSettings.companyNit,
    allFacturasCompra,
    onViewFacturaCompra: props.onViewFacturaCompra,
    onEditFacturaCompra: props.onEditFacturaCompra,
    onDeleteFacturaCompra: props.onDeleteFacturaCompra,
    allPedidos: props.allPedidos,
    catalogo: props.catalogo,
    adminUsers: props.adminUsers,
    roles: props.roles,
    allVisitas: props.allVisitas,
    currentUser: props.currentUser,
    clientes: props.clientes,
    ofertas: props.ofertas,
    onNavigate: navigation.navigateAdminView,
    kpis: props.kpis,
    setCatalogo: props.setCatalogo,
    listasDePrecios: props.listasDePrecios,
    setListasDePrecios: props.setListasDePrecios,
  }),

  // Editing and finishing a visit are separate permissions that share one operation, so having
  // either is enough to receive it.
  CLIENTE_VISITAS_LIST({ props, permissions: { userHasAny } }) {
    if (!props.selected) return null;
    const canEdit = userHasAny('visitas:editar');
    const canFinish = userHasAny('visitas:finalizar');
    return {
      clienteCodigo: props.selected.codigo,
      allVisitas: props.allVisitas,
      adminUsers: props.adminUsers,
      allComentarios: props.allComentarios,
      onAddVisita: userHasAny('visitas:crear') ? props.onSaveVisit : undefined,
      onUpdateVisitaStatus:
        canEdit || canFinish
          ? (visitId, state) => {
              // The new state decides which permission counts. A role that may finish but not edit
              // gets "Finalizada" through, while any other state is dropped without a message.
              const isAllowed = state === 'Finalizada' ? canFinish : canEdit;
              if (isAllowed) void props.onUpdateVisitaStatus(visitId, state);
            }
          : undefined,
      onDeleteVisita: userHasAny('visitas:eliminar') ? props.onDeleteVisita : undefined,
    };
  },
};
