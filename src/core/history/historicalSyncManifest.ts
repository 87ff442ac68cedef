import type { HistoricalCollectionKey } from '@/core/history/historicalRecords';
import { readScopedJson, writeScopedJson } from '@/core/storage/scopedStorage';

/** Until where one list is known to be current. */
export interface HistoricalSyncEntry {
  /** The list was loaded whole. */
  complete: boolean;
  count: number;
  /** Highest `updatedAt` seen, in milliseconds. */
  cursorMillis: number;
  verifiedAt: number;
}

/** Stored under the scoped key app_historical_sync_manifest_v2. */
export interface HistoricalSyncManifest {
  version: 2;
  collections: Partial<Record<HistoricalCollectionKey, HistoricalSyncEntry>>;
}

const STORAGE_KEY = 'app_historical_sync_manifest_v2';

function isManifest(value: unknown): value is HistoricalSyncManifest {
  const { version, collections } = (value ?? {}) as { version?: unknown; collections?: unknown };
  return (
    version === 2 &&
    typeof collections === 'object' &&
    collections !== null &&
    !Array.isArray(collections)
  );
}

export function readHistoricalSyncManifest(): HistoricalSyncManifest {
  const stored = readScopedJson(STORAGE_KEY);
  return isManifest(stored) ? stored : { version: 2, collections: {} };
}

export function writeHistoricalSyncManifest(manifest: HistoricalSyncManifest): void {
  writeScopedJson(STORAGE_KEY, manifest);
}
