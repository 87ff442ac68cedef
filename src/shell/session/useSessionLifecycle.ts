import { onAuthStateChanged } from 'firebase/auth';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { auth, signOutAuth } from '@/core/cloud/cloudClient';
import { clearAppStorage, clearStoredSession } from '@/core/cloud/runtimeMode';
import { perfLog } from '@/core/functions/perfLog';
import { showErrorAlert } from '@/core/messages/alertService';
import { getRoleCategory } from '@/core/users/roleCategories';
import {
  forgetTabSession,
  isSameSession,
  readStoredSession,
  renewStoredSession,
  type Sesion,
  watchSessionElsewhere,
} from '@/core/users/sessionRecord';
import {
  findUserByIdentifier,
  getUserDisplayName,
  type UserIdentity,
} from '@/core/users/userNames';
import { useSesionAplicacion } from '@/shell/app/useSesionAplicacion';
import { isRoleAllowedInBuild } from '@/shell/session/roleAdmission';
import { signedInAccount, verifySessionIdentity } from '@/shell/session/sessionIdentity';

/** The history entry would outlive the reload, and lead the next person to the screen of the last. */
function startAnew(): void {
  window.history.replaceState(null, '');
  window.location.replace(window.location.pathname);
}

export interface SessionLifecycleInput {
  /** The live user list: a changed role or name reaches the session through it. */
  users: readonly (UserIdentity & { roleId?: string })[];
  setAdminView(view: ScreenId): void;
  setSelectedClientId(clientCode: string): void;
}

export interface SessionLifecycle {
  /** Clears storage, signs out and restarts the page. */
  onLogout(): Promise<void>;
  /** Acts once. */
  endMismatchedSession(showMessage: boolean): void;
}

/** Checks the stored session against the cloud identity, now and whenever the page comes back. */
export function useSessionLifecycle(input: SessionLifecycleInput): SessionLifecycle {
  const { users } = input;
  const { sesion, establecerSesion } = useSesionAplicacion();
  const userId = sesion?.user;
  const alreadyEnded = useRef(false);
  const restoring = useRef(false);
  /** The cloud account with which this tab's session began. */
  const ownAccount = useRef<string>(undefined);

  const endMismatchedSession = (showMessage: boolean) => {
    if (alreadyEnded.current) return;
    alreadyEnded.current = true;
    establecerSesion(null);
    const isOther = (found: string | undefined, own: string | undefined) =>
      found !== undefined && own !== undefined && found !== own;
    const isReplaced =
      isOther(readStoredSession()?.user, userId) ||
      isOther(signedInAccount()?.uid, ownAccount.current);
    // Tabs share a remembered sign-in, so ending it here would also end that of whoever came after in another tab.
    if (isReplaced) {
      forgetTabSession();
    } else {
      clearStoredSession();
      signOutAuth().catch((error) =>
        console.warn('[Auth] No se pudo limpiar la identidad Firebase desalineada:', error),
      );
    }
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

  /** The cloud itself ends a sign-in, after a new password for one. */
  const endWithAccount = useEffectEvent(() => {
    if (readStoredSession()) endMismatchedSession(true);
  });

  useEffect(() => {
    if (!userId) return;
    let current = true;
    const check = () => void revalidate(() => current);
    const checkWhenVisible = () => {
      if (!document.hidden) check();
    };
    ownAccount.current = undefined;
    const stopAuth = onAuthStateChanged(auth, () => {
      const account = signedInAccount();
      if (!account) {
        endWithAccount();
        return;
      }
      ownAccount.current ??= account.uid;
      check();
    });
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

  const endReplaced = useEffectEvent(() => endMismatchedSession(true));

  useEffect(() => {
    if (!userId) return;
    return watchSessionElsewhere(userId, (isReplaced) => {
      if (isReplaced) {
        endReplaced();
        return;
      }
      clearStoredSession();
      startAnew();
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
    renewStoredSession(refreshed);
    establecerSesion(refreshed);
  }, [users, sesion, establecerSesion]);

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
    startAnew();
  };

  return { onLogout, endMismatchedSession };
}
