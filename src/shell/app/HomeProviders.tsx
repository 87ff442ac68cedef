import type { ReactNode } from 'react';
import { ProveedorDatosAdministracion } from '@/admin/masterData/ProveedorDatosAdministracion';
import type { Application } from '@/shell/app/useApplication';
import { AssignedRolePermissionsProvider } from '@/shell/session/AssignedRolePermissionsProvider';

/** What every home finds around it: the rights of its user and the master data of products. */
export function HomeProviders({ app, children }: { app: Application; children: ReactNode }) {
  const { sesion, idRol, categoria, rol, datos, vistas } = app;
  return (
    <AssignedRolePermissionsProvider
      idRol={idRol}
      roles={datos.roles}
      rolAsignado={rol.rolAsignado}
      listo={rol.resuelto || rol.rolAsignado !== null}
    >
      <ProveedorDatosAdministracion
        esSesionAdministrativa={categoria === 'admin'}
        vista={vistas.vistaAdministrativa}
        claveSesion={`${sesion?.user}:${idRol}`}
        datosFacturasCompra={datos.facturasCompra}
      >
        {children}
      </ProveedorDatosAdministracion>
    </AssignedRolePermissionsProvider>
  );
}
