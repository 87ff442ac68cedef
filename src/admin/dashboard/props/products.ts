import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { productPermissionFlags } from '@/admin/dashboard/productFlags';

export const productProps: ScreenPropsBuilders<'INVENTARIO_LIST' | 'PRODUCTOS' | 'COSTOS'> = {
  INVENTARIO_LIST({ props, permissions, navigation, allFacturasCompra }) {
    const rights = productPermissionFlags(permissions);
    return {
      catalogo: props.catalogo,
      listasDePrecios: props.listasDePrecios,
      allFacturasCompra,
      setAdminView: navigation.navigateAdminView,
      currentUser: props.currentUser,
      canViewCosts: rights.canViewCosts,
      canViewPrices: rights.canViewPrices,
      canAdjustStock: rights.canAdjustStock,
      canEditCosts: rights.canEditCosts,
      canEditPrices: rights.canEditPrices,
      canOpenMercancia: permissions.userHasAny('compras:crear'),
    };
  },

  PRODUCTOS({ props, permissions, navigation, datosAdministracion, allFacturasCompra }) {
    const rights = productPermissionFlags(permissions);
    return {
      catalogo: props.catalogo,
      setCatalogo: props.setCatalogo,
      setAdminView: navigation.navigateAdminView,
      categorias: datosAdministracion.categorias,
      presentaciones: datosAdministracion.presentaciones,
      listasDePrecios: props.listasDePrecios,
      empaques: props.empaques,
      onLogChange: props.logInventoryChange,
      currentUser: props.currentUser,
      allFacturasCompra,
      onViewFacturaCompra: props.onViewFacturaCompra,
      onEditFacturaCompra: props.onEditFacturaCompra,
      canCreateProducts: rights.canCreateProducts,
      canEditProducts: rights.canEditProducts,
      canDeleteProducts: rights.canDeleteProducts,
      canImportProducts: rights.canImportProducts,
      canViewCosts: rights.canViewCosts,
      canViewPrices: rights.canViewPrices,
      canOpenInventory: permissions.userHasAny('inventario:ver'),
      canViewPurchaseInvoices: permissions.userHasAny('compras:ver'),
      canEditPurchaseInvoices: permissions.userHasAny('compras:editar'),
    };
  },

  COSTOS: ({ props, allFacturasCompra }) => ({
    catalogo: props.catalogo,
    setCatalogo: props.setCatalogo,
    listasDePrecios: props.listasDePrecios,
    setListasDePrecios: props.setListasDePrecios,
    allFacturasCompra,
    allPedidos: props.allPedidos,
  }),
};
