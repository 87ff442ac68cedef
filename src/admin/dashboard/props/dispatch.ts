import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';

export const dispatchProps: ScreenPropsBuilders<'ENTREGAS'> = {
  ENTREGAS: ({ props }) => ({
    allPedidos: props.allPedidos,
    users: props.adminUsers,
    clientes: props.clientes,
    catalogo: props.catalogo,
    currentUser: props.currentUser,
    onOpenMap: props.onOpenMap,
  }),
};
