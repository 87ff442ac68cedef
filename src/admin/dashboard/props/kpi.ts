import type { DashboardContext, ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { handOverClient } from '@/admin/registry/handOvers';

/** What every indicator screen shows. */
const indicatorData = ({ props }: DashboardContext) => ({
  allPedidos: props.allPedidos,
  allVisitas: props.allVisitas,
  clientes: props.clientes,
  adminUsers: props.adminUsers,
  kpis: props.kpis,
  catalogo: props.catalogo,
});

export const kpiProps: ScreenPropsBuilders<
  | 'KPI_VIEW'
  | 'KPI_CONFIG'
  | 'KPI_CHARTS'
  | 'CLIENTE_KPI'
  | 'PROVEEDOR_KPI'
  | 'VENTAS_LIST'
  | 'INCENTIVOS'
> = {
  KPI_VIEW: (dashboard) => ({
    ...indicatorData(dashboard),
    allFacturasCompra: dashboard.allFacturasCompra,
    onNavigate: dashboard.navigation.navigateAdminView,
  }),

  KPI_CONFIG: (dashboard) => ({
    ...indicatorData(dashboard),
    onBack: dashboard.navigation.goBackAdminView,
    setKpis: dashboard.props.setKpis,
    allComentarios: dashboard.props.allComentarios,
    remuneracionRules: dashboard.props.remuneracionRules,
  }),

  KPI_CHARTS: (dashboard) => ({
    ...indicatorData(dashboard),
    setKpis: dashboard.props.setKpis,
    allComentarios: dashboard.props.allComentarios,
    remuneracionRules: dashboard.props.remuneracionRules,
    achievements: dashboard.props.achievements,
  }),

  CLIENTE_KPI(dashboard) {
    const { props, navigation, classifiedClients } = dashboard;
    if (!props.selected) return null;
    const { codigo, nombre } = props.selected;
    return {
      ...indicatorData(dashboard),
      clientes: classifiedClients,
      onBack: navigation.closeToReturnView,
      forcedContextType: 'CLIENT',
      forcedContextId: codigo,
      forcedContextName: nombre,
      allComentarios: props.allComentarios,
      remuneracionRules: props.remuneracionRules,
      onNavigate(target) {
        if (target !== 'KARDEX') return;
        handOverClient(codigo);
        void navigation.navigateAdminView('CLIENTE_KARDEX');
      },
    };
  },

  PROVEEDOR_KPI(dashboard) {
    const { props, navigation, classifiedClients, provider } = dashboard;
    if (!provider.providerContext) return null;
    const { id, nombre, gastos } = provider.providerContext;
    return {
      ...indicatorData(dashboard),
      clientes: classifiedClients,
      onBack: navigation.goBackAdminView,
      forcedContextType: 'PROVIDER',
      forcedContextId: id || nombre,
      forcedContextName: nombre,
      gastos,
      allComentarios: props.allComentarios,
      remuneracionRules: props.remuneracionRules,
    };
  },

  VENTAS_LIST: ({ props }) => ({
    pedidos: props.allPedidos,
    clientes: props.clientes,
    adminUsers: props.adminUsers,
    remuneracionRules: props.remuneracionRules,
    visitas: props.allVisitas,
    catalogo: props.catalogo,
    kpis: props.kpis,
    achievements: props.achievements,
  }),

  INCENTIVOS: ({ props }) => ({
    adminUsers: props.adminUsers,
    remuneracionRules: props.remuneracionRules,
    setRemuneracionRules: props.setRemuneracionRules,
    roles: props.roles,
    ofertas: props.ofertas,
    achievements: props.achievements,
    setAchievements: props.setAchievements,
    payListsRead: props.payListsRead,
    allPedidos: props.allPedidos,
    allVisitas: props.allVisitas,
    kpis: props.kpis,
    currentUser: props.currentUser,
  }),
};
