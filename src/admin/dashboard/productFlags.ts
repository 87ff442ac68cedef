/*
 * Translates the user's permissions into one flag per action on products. Each flag asks for a
 * single permission, and none is derived from another here: whether costs may be edited and
 * whether they may be seen are separate questions.
 */
import type { DashboardPermissions } from '@/admin/registry/useDashboardPermissions';

export interface ProductPermissionFlags {
  canAdjustStock: boolean;
  canEditCosts: boolean;
  canEditPrices: boolean;
  canCreateProducts: boolean;
  canEditProducts: boolean;
  canDeleteProducts: boolean;
  /**
   * Hangs on the permission for bulk loading, not on the one for creating products.
   */
  canImportProducts: boolean;
  canViewCosts: boolean;
  canViewPrices: boolean;
}

export function productPermissionFlags({
  userHasAny,
}: DashboardPermissions): ProductPermissionFlags {
  return {
    canAdjustStock: userHasAny('inventario:ajustar_stock'),
    canEditCosts: userHasAny('productos:editar_costos'),
    canEditPrices: userHasAny('productos:editar_precios'),
    canCreateProducts: userHasAny('productos:crear'),
    canEditProducts: userHasAny('productos:editar'),
    canDeleteProducts: userHasAny('productos:eliminar'),
    canImportProducts: userHasAny('cargue:productos'),
    canViewCosts: userHasAny('productos:ver_costos'),
    canViewPrices: userHasAny('productos:ver_precios'),
  };
}
