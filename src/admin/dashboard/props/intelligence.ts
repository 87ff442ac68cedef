import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { monthlyGoalOf } from '@/core/users/monthlyGoal';
import { handOverProduct } from '@/products/record/productHandover';

export const intelligenceProps: ScreenPropsBuilders<'SALUD_INVENTARIO' | 'HISTORIAL_PRODUCTOS'> = {
  SALUD_INVENTARIO: ({ props, navigation, allFacturasCompra }) => ({
    catalogo: props.catalogo,
    allPedidos: props.allPedidos,
    clientes: props.clientes,
    kpis: props.kpis,
    monthlyGoal: monthlyGoalOf(props.adminUsers),
    onSelectProduct(sku) {
      handOverProduct(sku);
      void navigation.navigateAdminView('HISTORIAL_PRODUCTOS');
    },
    onNavigateToOffers: () => void navigation.navigateAdminView('OFERTAS'),
    allFacturasCompra,
    listasDePrecios: props.listasDePrecios,
    currentUser: props.currentUser,
  }),

  HISTORIAL_PRODUCTOS: ({ props, allFacturasCompra }) => ({
    catalogo: props.catalogo,
    allFacturasCompra,
    allPedidos: props.allPedidos,
    clientes: props.clientes,
  }),
};
