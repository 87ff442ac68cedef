import { doc, getDocFromServer, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { isRecord, listOf } from '@/core/documents/fieldKinds';
import type { DocumentWrite } from '@/core/documents/writeAtomically';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readScopedJson, writeScopedJson } from '@/core/storage/scopedStorage';
import type { TimestampLike } from '@/core/time/timestamps';
import type { Usuario } from '@/core/users/userRecords';

/** Document configuracion/estrategiaExclusiones. */
interface EstrategiaExclusiones {
  /** Upper-case SKUs by user key. */
  byUser: Record<string, string[]>;
  updatedAt: TimestampLike;
  updatedBy: string;
}

export type ExclusionOwner = Partial<Pick<Usuario, 'id' | 'uid' | 'username' | 'email'>>;

/** Trimmed, upper case. */
export type ExcludedSkus = ReadonlySet<string>;

/** Key of a user in `byUser`; "GLOBAL" without a user. */
export function normalizeExclusionUserKey(user: ExclusionOwner | null | undefined): string {
  const name = String(user?.id || user?.uid || user?.username || user?.email || '').trim();
  return name.toUpperCase().replace(/[^A-Z0-9_-]/g, '_') || 'GLOBAL';
}

const readTexts = listOf('text');
const toSkus = (stored: unknown) => new Set(readTexts(stored).map(normalizeSkuKey).filter(Boolean));

const DEVICE_KEY = 'strategy_excluded_skus';

/** The list from the time when a device had only one belongs to nobody in particular. */
const olderKeysOf = (userKey: string) => ({ legacyKeys: userKey === 'GLOBAL' ? [DEVICE_KEY] : [] });

export function readDeviceExclusions(userKey: string): ExcludedSkus {
  return toSkus(readScopedJson(`${DEVICE_KEY}_${userKey}`, olderKeysOf(userKey)));
}

export function writeDeviceExclusions(userKey: string, skus: ExcludedSkus): void {
  writeScopedJson(`${DEVICE_KEY}_${userKey}`, [...skus], olderKeysOf(userKey));
}

const exclusionsDocument = () => doc(db, 'configuracion', 'estrategiaExclusiones');

/** Null when the user has no list yet. Never from the device's cache, where "unknown" looks like "none". */
export async function readCloudExclusions(userKey: string): Promise<ExcludedSkus | null> {
  const stored: Partial<EstrategiaExclusiones> | undefined = (
    await getDocFromServer(exclusionsDocument())
  ).data();
  const list = isRecord(stored?.byUser) ? stored.byUser[userKey] : undefined;
  return Array.isArray(list) ? toSkus(list) : null;
}

/** The lists of other users stay as they are. */
export const exclusionsWrite = (
  userKey: string,
  skus: ExcludedSkus,
  writer: string,
): DocumentWrite => ({
  action: 'merge',
  document: exclusionsDocument(),
  fields: {
    byUser: { [userKey]: [...skus] },
    updatedAt: serverTimestamp(),
    updatedBy: writer,
  },
});
