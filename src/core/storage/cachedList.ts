import { readScopedJson, type StorageScope } from '@/core/storage/scopedStorage';

/** [] for an entry that is missing, no list or unreadable. */
export function readCachedList<T>(key: string, scope?: StorageScope): T[] {
  const stored = readScopedJson(key, { scope });
  return Array.isArray(stored) ? stored : [];
}
