import type { DashboardContext, ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import type { RouteCreatorProps } from '@/routes/creator/data/useRouteCreator';

/** The route creator speaks of clients by their id; the client screens take the code, which older clients have apart. */
const codeOf = ({ props }: DashboardContext, clientKey: string) =>
  props.clientes.find(({ id, codigo }) => id === clientKey || codigo === clientKey)?.codigo ??
  clientKey;

function routeCreatorProps(dashboard: DashboardContext): RouteCreatorProps {
  const { props, navigation, classifiedClients } = dashboard;
  return {
    onBack: navigation.goBackAdminView,
    clientes: classifiedClients,
    pedidos: props.allPedidos,
    allVisitas: props.allVisitas,
    currentUser: props.currentUser,
    vendedores: props.adminUsers,
    onViewClientKPI: (clientKey) => navigation.onViewClientKPI(codeOf(dashboard, clientKey)),
    onViewClientInvoices(clientKey) {
      navigation.setReturnView('ORGANIZADOR_RUTAS');
      props.handleAdminViewInvoices(codeOf(dashboard, clientKey));
    },
  };
}

export const routeProps: ScreenPropsBuilders<'VISITAS' | 'ORGANIZADOR_RUTAS' | 'GESTOR_RUTAS'> = {
  VISITAS: routeCreatorProps,
  ORGANIZADOR_RUTAS: routeCreatorProps,

  GESTOR_RUTAS: ({ props, navigation, classifiedClients }) => ({
    vendedores: props.adminUsers,
    clientes: classifiedClients,
    pedidos: props.allPedidos,
    allVisitas: props.allVisitas,
    currentUser: props.currentUser,
    onNavigate: navigation.navigateAdminView,
    onViewClientKPI: navigation.onViewClientKPI,
    onViewClientInvoices(clientCode) {
      navigation.setReturnView('GESTOR_RUTAS');
      props.handleAdminViewInvoices(clientCode);
    },
    onEditClient: props.handleAdminEditClient,
  }),
};
