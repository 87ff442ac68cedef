import { APP_VERSION } from '@/shell/boot/release';

// What one page of this tab leaves to the next: that an update is under way, and that one is complete.
const TRANSACTION_KEY = 'sw_update_transaction_v3';
const SUCCESS_KEY = 'sw_update_success_v1';
const OLD_KEYS = ['sw_update_pending_v1', 'sw_update_pending_v2'];
const LIFETIME_MS = 120_000;

interface Markers {
  [TRANSACTION_KEY]: { startedAt: number; sourceVersion: string; targetVersion: string };
  [SUCCESS_KEY]: { completedAt: number; targetVersion: string };
}

function read<Key extends keyof Markers>(key: Key): Partial<Markers[Key]> | null {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? 'null');
  } catch {
    remove(key);
    return null;
  }
}

function write<Key extends keyof Markers>(key: Key, marker: Markers[Key]): void {
  try {
    sessionStorage.setItem(key, JSON.stringify(marker));
  } catch {
    // The update goes on; only the next page won't know of it.
  }
}

function remove(...keys: string[]): void {
  try {
    for (const key of keys) sessionStorage.removeItem(key);
  } catch {
    // What can't be removed can't be read either.
  }
}

const isRecent = (moment: number | undefined) =>
  Boolean(moment) && Date.now() - Number(moment) <= LIFETIME_MS;

export function markUpdatePending(targetVersion: string): void {
  write(TRANSACTION_KEY, { startedAt: Date.now(), sourceVersion: APP_VERSION, targetVersion });
}

export function isUpdatePending(): boolean {
  const marker = read(TRANSACTION_KEY);
  if (isRecent(marker?.startedAt)) return true;
  if (marker) remove(TRANSACTION_KEY);
  return false;
}

export function endUpdate(): void {
  remove(TRANSACTION_KEY);
}

export function markUpdateCompleted(targetVersion: string): void {
  write(SUCCESS_KEY, { completedAt: Date.now(), targetVersion });
}

/** Whether this page is the first of a new release; true once. */
export function consumeCompletedUpdate(): boolean {
  const marker = read(SUCCESS_KEY);
  if (!marker) return false;
  if (!isRecent(marker.completedAt)) {
    remove(SUCCESS_KEY);
    return false;
  }
  // The start of the release that it names will still want it.
  if (marker.targetVersion && marker.targetVersion !== APP_VERSION) return false;
  remove(SUCCESS_KEY);
  return true;
}

export function forgetUpdates(): void {
  remove(TRANSACTION_KEY, SUCCESS_KEY);
}

export function removeOldMarkers(): void {
  remove(...OLD_KEYS);
}
