import type { ReactNode } from 'react';
import type { ScreenId } from '@/controls/navigation/screenIds';
import type { PurchaseInvoicesStore } from '@/core/history/usePurchaseInvoicesStore';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { usePermissions } from '@/core/permissions/usePermissions';
import { useAdminMasterCatalogs } from '@/shell/data/masterData/useAdminMasterCatalogs';
import { DatosAdministracionContext } from '@/shell/data/masterData/useDatosAdministracion';

export interface ProveedorDatosAdministracionProps {
  esSesionAdministrativa: boolean;
  vista: ScreenId;
  /** User and role joined by ":". */
  claveSesion: string;
  datosFacturasCompra: PurchaseInvoicesStore;
  children: ReactNode;
}

/** The screens that show the lists, with the right that each asks for. */
const SCREEN_PERMISSIONS: Readonly<Partial<Record<ScreenId, PermissionId>>> = {
  PRODUCTOS: 'productos:ver',
  AJUSTES: 'ajustes:ver',
};

/** Product categories and presentations, with the purchase invoices; mounted by the App around every home. */
export function ProveedorDatosAdministracion({
  esSesionAdministrativa,
  vista,
  claveSesion,
  datosFacturasCompra,
  children,
}: ProveedorDatosAdministracionProps) {
  const { ready, has } = usePermissions();
  const permission = SCREEN_PERMISSIONS[vista];
  const catalogs = useAdminMasterCatalogs({
    habilitada: esSesionAdministrativa && ready && permission !== undefined && has(permission),
    claveSesion,
  });
  return (
    <DatosAdministracionContext value={{ ...catalogs, ...datosFacturasCompra }}>
      {children}
    </DatosAdministracionContext>
  );
}
