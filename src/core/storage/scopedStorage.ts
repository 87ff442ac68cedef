import { RUNTIME_MODE_KEY, SESSION_KEY } from '@/core/storage/sharedKeys';

/** "runtime": one value for each cloud project; "runtime-user": for each project and signed-in user. */
export type StorageScope = 'global' | 'runtime' | 'runtime-user';

export interface ScopedStorageOptions {
  /** "local" survives closing the browser and is the default. */
  storage?: 'local' | 'session';
  /** "runtime-user" when not given. */
  scope?: StorageScope;
  /** Older names of the same value; the bare key is always one of them. Found values move to the scoped key. */
  legacyKeys?: readonly string[];
}

// Nothing here ever raises an error: reads give null, writes do nothing when storage is missing or full.

/** By far the largest entries, and the cloud has them too: they give way when storage is full. */
const EXPENDABLE_CACHES = ['app_cached_clientes_v1', 'app_cached_catalogo_v1'];

interface BrowserStorage {
  local: Storage;
  session: Storage;
}

function getBrowserStorage(): BrowserStorage | null {
  try {
    const { localStorage: local, sessionStorage: session } = window;
    return local && session ? { local, session } : null;
  } catch {
    return null;
  }
}

function readRuntimeMode(storage: BrowserStorage | null): 'demo' | 'production' {
  try {
    return storage?.local.getItem(RUNTIME_MODE_KEY) === 'demo' ? 'demo' : 'production';
  } catch {
    return 'production';
  }
}

function readSessionUser(storage: Storage): string {
  try {
    const session: unknown = JSON.parse(storage.getItem(SESSION_KEY) ?? 'null');
    if (!session || typeof session !== 'object' || !('user' in session)) return '';
    return String(session.user ?? '')
      .trim()
      .toLowerCase()
      .replace(/[^a-z0-9._-]+/g, '_')
      .replace(/^_+|_+$/g, '');
  } catch {
    return '';
  }
}

/** The full key as stored; "" for an empty key. */
export function scopedStorageKey(key: string, scope: StorageScope = 'runtime-user'): string {
  const name = String(key ?? '').trim();
  if (!name) return '';
  if (scope === 'global') return `app_scope:global:${name}`;
  const storage = getBrowserStorage();
  const mode = readRuntimeMode(storage);
  if (scope === 'runtime') return `app_scope:runtime:${mode}:${name}`;
  const user = storage && (readSessionUser(storage.session) || readSessionUser(storage.local));
  return `app_scope:runtime-user:${mode}:${user || 'anonymous'}:${name}`;
}

interface StoredEntry {
  storage: Storage;
  scopedKey: string;
  /** Without the scoped key itself. */
  olderKeys: string[];
}

function locateEntry(key: string, options: ScopedStorageOptions): StoredEntry | null {
  const browserStorage = getBrowserStorage();
  const scopedKey = scopedStorageKey(key, options.scope);
  if (!browserStorage || !scopedKey) return null;
  const olderKeys = [key, ...(options.legacyKeys ?? [])].map((older) => String(older ?? '').trim());
  return {
    storage: options.storage === 'session' ? browserStorage.session : browserStorage.local,
    scopedKey,
    olderKeys: [...new Set(olderKeys)].filter((older) => older && older !== scopedKey),
  };
}

/** Whether anything was removed. */
function removeExpendableCaches(storage: Storage): boolean {
  const expendable = Object.keys(storage).filter((key) =>
    EXPENDABLE_CACHES.some((name) => key === name || key.endsWith(`:${name}`)),
  );
  for (const key of expendable) storage.removeItem(key);
  return expendable.length > 0;
}

function store({ storage, scopedKey, olderKeys }: StoredEntry, text: string): void {
  try {
    storage.setItem(scopedKey, text);
  } catch (error) {
    const isCache = EXPENDABLE_CACHES.some((name) => scopedKey.endsWith(`:${name}`));
    if (isCache || !removeExpendableCaches(storage)) throw error;
    storage.setItem(scopedKey, text);
  }
  for (const key of olderKeys) storage.removeItem(key);
}

export function readScopedItem(key: string, options: ScopedStorageOptions = {}): string | null {
  const entry = locateEntry(key, options);
  if (!entry) return null;
  try {
    const text = entry.storage.getItem(entry.scopedKey);
    if (text !== null) return text;
    for (const olderKey of entry.olderKeys) {
      const olderText = entry.storage.getItem(olderKey);
      if (olderText === null) continue;
      try {
        store(entry, olderText);
      } catch {
        // Full storage: the value stays under its older name and is found there again.
      }
      return olderText;
    }
  } catch {
    // Refused access counts as nothing stored.
  }
  return null;
}

export function writeScopedItem(
  key: string,
  text: string,
  options: ScopedStorageOptions = {},
): void {
  const entry = locateEntry(key, options);
  if (!entry) return;
  try {
    store(entry, text);
  } catch {
    // What is kept here is a convenience; the work on screen goes on without it.
  }
}

export function removeScopedItem(key: string, options: ScopedStorageOptions = {}): void {
  const entry = locateEntry(key, options);
  if (!entry) return;
  try {
    for (const name of [entry.scopedKey, ...entry.olderKeys]) entry.storage.removeItem(name);
  } catch {
    // Refused access: there is nothing to remove.
  }
}

/** Reads and removes: for values that one screen leaves for the next. */
export function takeScopedItem(key: string, options: ScopedStorageOptions = {}): string | null {
  const text = readScopedItem(key, options);
  if (text !== null) removeScopedItem(key, options);
  return text;
}

/** The parsed value as it was stored; callers check its shape. */
export function readScopedJson<T = unknown>(
  key: string,
  options: ScopedStorageOptions = {},
): T | null {
  const text = readScopedItem(key, options);
  if (!text) return null;
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

export function writeScopedJson(
  key: string,
  value: unknown,
  options: ScopedStorageOptions = {},
): void {
  let text: string | undefined;
  try {
    text = JSON.stringify(value);
  } catch {
    return;
  }
  if (text !== undefined) writeScopedItem(key, text, options);
}

/** The keys that begin with `prefix` and have a value in this scope, without the scope's own beginning. */
export function listScopedKeys(prefix: string, options: ScopedStorageOptions = {}): string[] {
  const entry = locateEntry(prefix, options);
  if (!entry) return [];
  const scopeLength = entry.scopedKey.length - prefix.trim().length;
  try {
    return Object.keys(entry.storage)
      .filter((key) => key.startsWith(entry.scopedKey))
      .map((key) => key.slice(scopeLength));
  } catch {
    return [];
  }
}

/**
 * Writes a day's cache under "name:YYYY-MM-DD" and removes those of earlier days, which would fill the storage until
 * there is no room for an order that waits to be sent.
 */
export function writeScopedJsonOfDay(name: string, date: string, value: unknown): void {
  const keyOfDay = `${name}:${date}`;
  for (const key of listScopedKeys(`${name}:`)) if (key < keyOfDay) removeScopedItem(key);
  writeScopedJson(keyOfDay, value);
}
