import { scopedStorageKey } from '@/core/storage/scopedStorage';

/**
 * Something that the page keeps for whoever is signed in. It is made at its first use, and anew when another
 * person has taken the device.
 */
export function perUser<T>(create: () => T): () => T {
  let held: { owner: string; value: T } | undefined;
  return () => {
    const owner = scopedStorageKey('kpi');
    if (held?.owner !== owner) held = { owner, value: create() };
    return held.value;
  };
}
