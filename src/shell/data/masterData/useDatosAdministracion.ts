import { createContext, useContext } from 'react';
import type { PurchaseInvoicesStore } from '@/core/history/usePurchaseInvoicesStore';
import type { AdminMasterCatalogsState } from '@/shell/data/masterData/useAdminMasterCatalogs';

export interface DatosAdministracion extends AdminMasterCatalogsState, PurchaseInvoicesStore {}

export const DatosAdministracionContext = createContext<DatosAdministracion | null>(null);

/** Raises an error outside `ProveedorDatosAdministracion`. */
export function useDatosAdministracion(): DatosAdministracion {
  const datos = useContext(DatosAdministracionContext);
  if (!datos) {
    throw new Error('useDatosAdministracion debe usarse dentro de ProveedorDatosAdministracion.');
  }
  return datos;
}
