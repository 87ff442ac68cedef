import { buildSettings } from '@/core/cloud/buildSettings';
import { RUNTIME_MODE_KEY, SESSION_KEY } from '@/core/storage/sharedKeys';

/** Which of the two cloud projects the page uses. */
export type RuntimeMode = 'production' | 'demo';

/** The choice on the login screen, kept over the reload that a change of mode needs. */
export interface PendingLoginSelection {
  mode: RuntimeMode;
  /** Id of the chosen role card; "" for none. */
  role: string;
  demoFlow: boolean;
}

const PENDING_LOGIN_KEY = 'app_pending_login_selection_v1';

/** What a logout and a change of mode remove, by exact key and by beginning. */
const CLEANED_KEYS = {
  local: {
    keys: [SESSION_KEY, 'app_cached_kpis_v1', 'app_full_data_last_sync_at_v1'],
    prefixes: ['app_cached_', 'app_scope:'],
  },
  session: {
    keys: [SESSION_KEY, PENDING_LOGIN_KEY],
    // The office's last month figures are nothing for whoever signs in next.
    prefixes: ['app_assigned_role_v1:', 'app_scope:', 'kpi_', 'admin-dashboard:'],
  },
};

/** Scoped values that nobody else has yet: order drafts and what still waits to be sent. They outlive a logout. */
const UNSENT_WORK =
  /^app_scope:(?:global|runtime:[^:]*|runtime-user:[^:]*:[^:]*):(?:vendedor_order_draft_v1|vendedor_route_cleanup_sync_v1|vendedor_closed_business_sync_v1|unsent_writes_v1)/;

/** Runs the work with both browser storages; gives the fallback when one is missing or refuses. */
function withStorages<T>(fallback: T, work: (local: Storage, session: Storage) => T): T {
  try {
    const { localStorage, sessionStorage } = window;
    return localStorage && sessionStorage ? work(localStorage, sessionStorage) : fallback;
  } catch {
    return fallback;
  }
}

export function isDemoConfigComplete(): boolean {
  const { apiKey, authDomain, projectId, storageBucket, appId } = buildSettings.firebaseDemo;
  return [apiKey, authDomain, projectId, storageBucket, appId].every((value) => value.trim());
}

export function getRuntimeMode(): RuntimeMode {
  return withStorages<RuntimeMode>('production', (local) =>
    local.getItem(RUNTIME_MODE_KEY) === 'demo' && isDemoConfigComplete() ? 'demo' : 'production',
  );
}

/** True when the mode was changed; storage has then been cleared and the caller must reload the page. */
export function switchRuntimeMode(requested: RuntimeMode): boolean {
  const target = requested === 'demo' && isDemoConfigComplete() ? 'demo' : 'production';
  if (target === getRuntimeMode()) return false;
  return withStorages(false, (local) => {
    clearAppStorage();
    local.setItem(RUNTIME_MODE_KEY, target);
    return true;
  });
}

export function storePendingLoginSelection({ mode, role, demoFlow }: PendingLoginSelection): void {
  withStorages(undefined, (_, session) =>
    session.setItem(PENDING_LOGIN_KEY, JSON.stringify({ mode, role, demoFlow })),
  );
}

/** Reads and removes the selection. */
export function takePendingLoginSelection(): PendingLoginSelection | null {
  return withStorages<PendingLoginSelection | null>(null, (_, session) => {
    const stored = session.getItem(PENDING_LOGIN_KEY);
    if (stored === null) return null;
    session.removeItem(PENDING_LOGIN_KEY);
    const selection: unknown = JSON.parse(stored);
    if (typeof selection !== 'object' || selection === null) return null;
    const { mode, role, demoFlow } = selection as Record<string, unknown>;
    return {
      mode: mode === 'demo' ? 'demo' : 'production',
      role: String(role ?? '').trim(),
      demoFlow: demoFlow === true,
    };
  });
}

/** Removes the stored session and the pending login selection. */
export function clearStoredSession(): void {
  withStorages(undefined, (local, session) => {
    local.removeItem(SESSION_KEY);
    session.removeItem(SESSION_KEY);
    session.removeItem(PENDING_LOGIN_KEY);
  });
}

/**
 * Removes the session, every cache and the scoped keys from browser storage. The runtime mode stays, and so do the
 * sellers' order drafts and unsent changes.
 */
export function clearAppStorage(): void {
  withStorages(undefined, (local, session) => {
    const clean = (storage: Storage, { keys, prefixes }: (typeof CLEANED_KEYS)['local']) => {
      const present = Array.from(
        { length: storage.length },
        (_, index) => storage.key(index) ?? '',
      );
      for (const key of present) {
        const cleaned = keys.includes(key) || prefixes.some((prefix) => key.startsWith(prefix));
        if (cleaned && !(storage === local && UNSENT_WORK.test(key))) storage.removeItem(key);
      }
    };
    clean(local, CLEANED_KEYS.local);
    clean(session, CLEANED_KEYS.session);
  });
}
