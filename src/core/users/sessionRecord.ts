import { SESSION_KEY } from '@/core/storage/sharedKeys';
import { getRoleCategory, type RoleCategory } from '@/core/users/roleCategories';

/** The signed-in user, kept in the browser's storage until logout. */
export interface Sesion {
  /** Id of the profile in usuarios. */
  user: string;
  role: RoleCategory;
  roleId?: string;
  displayName?: string;
}

type StorageName = 'localStorage' | 'sessionStorage';

function readItem(storage: StorageName): string | null {
  try {
    return window[storage].getItem(SESSION_KEY);
  } catch {
    return null;
  }
}

function writeItem(storage: StorageName, text: string | null): void {
  try {
    if (text === null) window[storage].removeItem(SESSION_KEY);
    else window[storage].setItem(SESSION_KEY, text);
  } catch {
    // Without storage the session lasts as long as the page.
  }
}

const trimmedText = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

function parseSession(text: string): Sesion | null {
  let stored: Record<string, unknown> | null;
  try {
    stored = JSON.parse(text);
  } catch {
    return null;
  }
  if (typeof stored !== 'object' || stored === null) return null;

  const user = trimmedText(stored.user);
  const roleId = trimmedText(stored.roleId);
  const role = trimmedText(stored.role) || roleId;
  if (!user || !role) return null;
  const displayName = trimmedText(stored.displayName);
  return {
    user,
    role: getRoleCategory(role),
    ...(roleId && { roleId }),
    ...(displayName && { displayName }),
  };
}

/** The copy that survives closing the browser counts before the tab's own. */
export function readStoredSession(): Sesion | null {
  const text = readItem('localStorage') || readItem('sessionStorage');
  return text ? parseSession(text) : null;
}

/**
 * The session with which a page begins. The tab may still hold somebody else's, from before another tab signed in; by the
 * tab's own copy everything is found that is stored for one user.
 */
export function takeUpSession(): Sesion | null {
  const session = readStoredSession();
  if (session) writeItem('sessionStorage', JSON.stringify(session));
  return session;
}

/** `remember` keeps the session when the browser is closed. */
export function writeStoredSession(session: Sesion, remember: boolean): void {
  const text = JSON.stringify(session);
  writeItem('sessionStorage', text);
  writeItem('localStorage', remember ? text : null);
}

/** Whether the stored session survives closing the browser. */
export function isSessionRemembered(): boolean {
  return readItem('localStorage') !== null;
}

/** Whom the browser's copy names; "" without one. */
const rememberedUser = () => parseSession(readItem('localStorage') ?? 'null')?.user ?? '';

/** Renews the copies that name the session's user. The browser's may be that of somebody in another tab. */
export function renewStoredSession(session: Sesion): void {
  const text = JSON.stringify(session);
  writeItem('sessionStorage', text);
  if (rememberedUser() === session.user) writeItem('localStorage', text);
}

/** For a tab whose person was replaced by somebody in another tab, whose session the browser keeps from now on. */
export function forgetTabSession(): void {
  writeItem('sessionStorage', null);
}

/**
 * Calls `ended` when the browser no longer keeps this person's session, since another tab has signed out or signed in
 * somebody else.
 */
export function watchSessionElsewhere(
  user: string,
  ended: (isReplaced: boolean) => void,
): () => void {
  const check = ({ key, oldValue }: StorageEvent) => {
    if (key !== SESSION_KEY || !oldValue || parseSession(oldValue)?.user !== user) return;
    const remembered = rememberedUser();
    if (remembered !== user) ended(remembered !== '');
  };
  window.addEventListener('storage', check);
  return () => window.removeEventListener('storage', check);
}

export function isSameSession(a: Sesion | null, b: Sesion | null): boolean {
  return (
    a?.user === b?.user &&
    a?.role === b?.role &&
    a?.roleId === b?.roleId &&
    a?.displayName === b?.displayName
  );
}
