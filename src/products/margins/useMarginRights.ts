/*
 * Turns permission checks into one set of flags for the margin screens. Single rights give the
 * editing flags, and the last two flags open a view as soon as one of the rights behind it is
 * held.
 */
import { usePermissions } from '@/core/permissions/usePermissions';

export function useMarginRights() {
  const { has, hasAny } = usePermissions();
  const canEditPrices = has('productos:editar_precios');
  const canConfigureLists = has('ajustes:editar_listas_precios');
  const canImportPrices = has('cargue:precios');
  const canImportCosts = has('cargue:costos');
  const canViewRankings = hasAny(['rentabilidad:ver_producto', 'utilidad:ver_detalle']);
  // Needs both: 'reportes:exportar' without one of the two ranking rights gives false.
  const canExport = canViewRankings && has('reportes:exportar');
  const canWork = canEditPrices || canConfigureLists || canImportPrices || canImportCosts;
  return {
    canEditPrices,
    canConfigureLists,
    canImportPrices,
    canImportCosts,
    canViewRankings,
    canExport,
    canViewSettings: canWork || canExport,
    canViewProducts: canWork || canViewRankings,
  };
}

export type MarginRights = ReturnType<typeof useMarginRights>;
