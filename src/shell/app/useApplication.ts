import type { AdminUser } from '@/core/users/adminUsers';
import type { RoleCategory } from '@/core/users/roleCategories';
import { effectiveRole } from '@/shell/app/effectiveRole';
import { sessionUser } from '@/shell/app/sessionUser';
import { type Handlers, unfinishedHandlers } from '@/shell/app/unfinishedHandlers';
import { useSesionAplicacion } from '@/shell/app/useSesionAplicacion';
import { type SharedData, useSharedData } from '@/shell/data/useSharedData';
import { type MainViews, useMainViews } from '@/shell/navigation/useMainViews';
import type { Sesion } from '@/shell/session/sessionRecord';
import { type AssignedRole, useAssignedRole } from '@/shell/session/useAssignedRole';
import { type SessionLifecycle, useSessionLifecycle } from '@/shell/session/useSessionLifecycle';

/** What the App holds for the homes, for as long as the page lives. */
export interface Application extends Handlers {
  sesion: Sesion | null;
  /** "" without a session. */
  idRol: string;
  categoria: RoleCategory | null;
  currentUser: AdminUser | null;
  rol: AssignedRole;
  vistas: MainViews;
  datos: SharedData;
  acceso: SessionLifecycle;
}

export function useApplication(): Application {
  const { sesion } = useSesionAplicacion();
  const { idRol, categoria } = effectiveRole(sesion);
  const rol = useAssignedRole({ idRol, habilitado: sesion !== null });
  const vistas = useMainViews({ usuarioSesion: sesion?.user ?? null, categoriaRol: categoria });
  const datos = useSharedData({
    sesion,
    categoriaRol: categoria,
    idRolEfectivo: idRol,
    rolAsignado: rol.rolAsignado,
    rolResuelto: rol.resuelto,
    vistas,
  });
  const { adminUsers, remuneracionRules } = datos;
  const acceso = useSessionLifecycle({
    users: adminUsers,
    establecerKpis: datos.setKpis,
    establecerRolAsignado: rol.establecerRolAsignado,
    establecerRoles: datos.setRoles,
    reiniciarVistasPrincipales: vistas.reiniciarVistasPrincipales,
    setAdminView: vistas.establecerVistaAdministrativa,
    setSelectedClientId: vistas.establecerClienteSeleccionadoId,
  });

  const currentUser = sesion && sessionUser(sesion, idRol, adminUsers, remuneracionRules);

  return {
    sesion,
    idRol,
    categoria,
    currentUser,
    rol,
    vistas,
    datos,
    acceso,
    ...unfinishedHandlers(vistas),
  };
}
