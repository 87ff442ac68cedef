/*
 * Takes slices of the one app object and nests them as providers, so that a home reads them
 * without props. The rights lie outermost, so the providers below are drawn within them; the
 * awaited lists lie next to the children. It keeps no state of its own.
 */
import type { ReactNode } from 'react';
import { AwaitedListsContext } from '@/controls/app/awaitedLists';
import { ProveedorDatosVendedor } from '@/seller/day-route/ProveedorDatosVendedor';
import type { Application } from '@/shell/app/useApplication';
import { ProveedorDatosAdministracion } from '@/shell/data/masterData/ProveedorDatosAdministracion';
import { AssignedRolePermissionsProvider } from '@/shell/session/AssignedRolePermissionsProvider';

/** What every home finds around it: the rights of its user, the master data of products, a seller's route, and which lists are awaited. */
export function HomeProviders({ app, children }: { app: Application; children: ReactNode }) {
  const { sesion, idRol, categoria, rol, datos, vistas } = app;
  // The value of listo is the same test by which SignedInApp lets the home be drawn; change both
  // together. The session key joins user and role, so u-1 with role admin gives "u-1:admin", and a
  // change of either gives another key.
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
        <ProveedorDatosVendedor datos={app.rutaVendedor}>
          <AwaitedListsContext value={datos.awaitedLists}>{children}</AwaitedListsContext>
        </ProveedorDatosVendedor>
      </ProveedorDatosAdministracion>
    </AssignedRolePermissionsProvider>
  );
}
