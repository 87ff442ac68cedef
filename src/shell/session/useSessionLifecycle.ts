import { onAuthStateChanged } from 'firebase/auth';
import { collection, getDocsFromServer, orderBy, query } from 'firebase/firestore';
import {
  type Dispatch,
  type SetStateAction,
  startTransition,
  useEffect,
  useEffectEvent,
  useRef,
} from 'react';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { resetScrollContainers } from '@/controls/resetScrollContainers';
import { auth, db, signOutAuth, waitForAuthReady } from '@/core/cloud/cloudClient';
import { clearAppStorage, clearStoredSession } from '@/core/cloud/runtimeMode';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { perfLog } from '@/core/functions/perfLog';
import { showErrorAlert } from '@/core/messages/alertService';
import { KPI_DATA_PERMISSIONS, roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/core/records/rol';
import { getRoleCategory, isAdminRole } from '@/core/users/roleCategories';
import {
  isSameSession,
  isSessionRemembered,
  readStoredSession,
  type Sesion,
  watchSignOutElsewhere,
  writeStoredSession,
} from '@/core/users/sessionRecord';
import {
  findUserByIdentifier,
  getUserDisplayName,
  type UserIdentity,
} from '@/core/users/userNames';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { loadRoleHome } from '@/shell/app/roleHomes';
import { useSesionAplicacion } from '@/shell/app/useSesionAplicacion';
import { cacheKpis } from '@/shell/data/listCache';
import { withAssignedRole } from '@/shell/session/AssignedRolePermissionsProvider';
import { loadRoleForLogin } from '@/shell/session/loginRole';
import { isRoleAllowedInBuild } from '@/shell/session/roleAdmission';
import { signedInAccount, verifySessionIdentity } from '@/shell/session/sessionIdentity';

/** Receives per cents from 42 to 100. */
export type LoginProgress = (percent: number) => void | Promise<void>;

/**
 * Puts a session into effect once its role and home are loaded; `remember` keeps it when the browser is closed.
 * Rejects with a message for the user; nothing is stored then.
 */
export type OnLogin = (
  session: Sesion,
  progress?: LoginProgress,
  remember?: boolean,
) => Promise<void>;

export interface SessionLifecycleInput {
  /** The live user list: a changed role or name reaches the session through it. */
  users: readonly (UserIdentity & { roleId?: string })[];
  establecerKpis(kpis: SysKpiDefinition[]): void;
  establecerRolAsignado(role: Rol): void;
  establecerRoles: Dispatch<SetStateAction<Rol[]>>;
  reiniciarVistasPrincipales(): void;
  setAdminView(view: ScreenId): void;
  setSelectedClientId(clientCode: string): void;
}

export interface SessionLifecycle {
  onLogin: OnLogin;
  /** Clears storage, signs out and restarts the page. */
  onLogout(): Promise<void>;
  /** Acts once until the next login. */
  endMismatchedSession(showMessage: boolean): void;
}

/** The figures of the home that an administrative user sees first; null when there is nothing to show or no answer. */
async function preloadKpis(role: Rol | null): Promise<SysKpiDefinition[] | null> {
  if (!role || !isAdminRole(role.id)) return null;
  if (!roleIdHasAnyPermission(role.id, KPI_DATA_PERMISSIONS, [role])) return null;
  try {
    await waitForAuthReady();
    const found = await getDocsFromServer(
      query(collection(db, 'sys_kpi_definitions'), orderBy('order')),
    );
    return snapshotRecords(found);
  } catch (error) {
    console.warn('[Inicio] No fue posible precargar las definiciones KPI.', error);
    return null;
  }
}

/** Checks the stored session against the cloud identity, now and whenever the page comes back. */
export function useSessionLifecycle(input: SessionLifecycleInput): SessionLifecycle {
  const { users } = input;
  const { sesion, establecerSesion } = useSesionAplicacion();
  const userId = sesion?.user;
  const alreadyEnded = useRef(false);
  const restoring = useRef(false);

  const endMismatchedSession = (showMessage: boolean) => {
    if (alreadyEnded.current) return;
    alreadyEnded.current = true;
    clearStoredSession();
    establecerSesion(null);
    signOutAuth().catch((error) =>
      console.warn('[Auth] No se pudo limpiar la identidad Firebase desalineada:', error),
    );
    if (showMessage) {
      showErrorAlert('SESIÓN VENCIDA', [
        'La sesión de seguridad no coincide con el usuario activo. Ingresa nuevamente.',
      ]);
    }
  };

  const settleRestored = (stored: Sesion, matches: boolean) => {
    if (!matches) {
      console.warn('[Auth] Sesion ERP descartada: no coincide con la identidad Firebase.');
      endMismatchedSession(false);
      return;
    }
    alreadyEnded.current = false;
    perfLog('Sesion restaurada desde storage', stored.role);
    // Read again: the user list may have brought a new role in the meantime.
    const latest = readStoredSession();
    if (latest?.user !== stored.user) return;
    establecerSesion((current) => (isSameSession(current, latest) ? current : latest));
  };

  const restore = useEffectEvent(async (isCurrent: () => boolean) => {
    const stored = readStoredSession();
    if (!stored) return;
    if (!isRoleAllowedInBuild(stored.role, stored.roleId ?? '')) {
      clearStoredSession();
      establecerSesion(null);
      return;
    }
    restoring.current = true;
    try {
      const matches = await verifySessionIdentity(stored.user);
      if (isCurrent()) settleRestored(stored, matches);
    } catch (error) {
      console.warn('[Auth] No fue posible validar la sesion almacenada:', error);
    }
    restoring.current = false;
  });

  useEffect(() => {
    let current = true;
    void restore(() => current);
    return () => {
      current = false;
    };
  }, []);

  const revalidate = useEffectEvent(async (isCurrent: () => boolean) => {
    // The check of a restored session is the same one, and ends it without a message.
    if (!userId || restoring.current || !signedInAccount()) return;
    try {
      const matches = await verifySessionIdentity(userId);
      if (isCurrent() && !matches) endMismatchedSession(true);
    } catch (error) {
      console.warn('[Auth] No fue posible revalidar la identidad activa:', error);
    }
  });

  useEffect(() => {
    if (!userId) return;
    let current = true;
    const check = () => void revalidate(() => current);
    const checkWhenVisible = () => {
      if (!document.hidden) check();
    };
    const stopAuth = onAuthStateChanged(auth, check);
    window.addEventListener('online', checkWhenVisible);
    window.addEventListener('pageshow', checkWhenVisible);
    document.addEventListener('visibilitychange', checkWhenVisible);
    return () => {
      current = false;
      stopAuth();
      window.removeEventListener('online', checkWhenVisible);
      window.removeEventListener('pageshow', checkWhenVisible);
      document.removeEventListener('visibilitychange', checkWhenVisible);
    };
  }, [userId]);

  useEffect(() => {
    if (!userId) return;
    return watchSignOutElsewhere(userId, () => {
      clearStoredSession();
      window.location.replace(window.location.pathname);
    });
  }, [userId]);

  useEffect(() => {
    if (!sesion) return;
    const user = findUserByIdentifier(users, sesion.user);
    if (!user?.roleId) return;
    const refreshed: Sesion = {
      ...sesion,
      role: getRoleCategory(user.roleId),
      roleId: user.roleId,
      displayName: getUserDisplayName(user, sesion.displayName || sesion.user),
    };
    if (isSameSession(sesion, refreshed)) return;
    writeStoredSession(refreshed, isSessionRemembered());
    establecerSesion(refreshed);
  }, [users, sesion, establecerSesion]);

  const onLogin: OnLogin = async (session, progress = () => {}, remember = false) => {
    resetScrollContainers();
    alreadyEnded.current = false;
    void progress(42);

    const category = getRoleCategory(session.roleId || session.role);
    const roleId = session.roleId?.trim() ?? '';
    if (!isRoleAllowedInBuild(category, roleId)) {
      throw new Error('El usuario no corresponde a esta aplicación.');
    }

    let done = 42;
    const weigh = async <T>(weight: number, task: Promise<T>): Promise<T> => {
      const result = await task;
      done += weight;
      void progress(done);
      return result;
    };
    const roleTask = weigh(18, loadRoleForLogin(roleId));
    const [role, kpis] = await Promise.all([
      roleTask,
      weigh(8, roleTask.then(preloadKpis)),
      weigh(22, loadRoleHome(category)),
    ]);

    if (role) {
      input.establecerRolAsignado(role);
      input.establecerRoles((roles) => [...withAssignedRole(roles, role)]);
    }
    writeStoredSession(session, remember);
    if (kpis) cacheKpis(kpis);
    await progress(100);

    startTransition(() => {
      if (kpis) input.establecerKpis(kpis);
      establecerSesion(session);
      input.reiniciarVistasPrincipales();
    });
  };

  const onLogout = async () => {
    establecerSesion(null);
    input.setAdminView('DASHBOARD');
    input.setSelectedClientId('');
    clearAppStorage();
    try {
      await signOutAuth();
    } catch (error) {
      console.warn('[Auth] No se pudo cerrar la sesion Firebase limpiamente:', error);
    }
    window.location.replace(window.location.pathname);
  };

  return { onLogin, onLogout, endMismatchedSession };
}
