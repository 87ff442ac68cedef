import { doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { MAX_ATOMIC_WRITES, writeAtomically } from '@/core/documents/writeAtomically';
import type { RegistroRastreo } from '@/core/records/manifestRecords';
import { getUsersByIds, getUsersByUsernames } from '@/core/users/userDirectory';
import { getUserDisplayName, normalizeIdentifier, type UserIdentity } from '@/core/users/userNames';

/** Display names under every identifier of the users found. A failed lookup leaves the names to the manifests. */
export async function loadDelivererNames(ids: readonly string[]): Promise<Map<string, string>> {
  const lookups = await Promise.allSettled([getUsersByIds(ids), getUsersByUsernames(ids)]);
  const users: UserIdentity[] = lookups.flatMap((lookup) =>
    lookup.status === 'fulfilled' ? lookup.value : [],
  );
  const names = new Map<string, string>();
  for (const user of users) {
    const { id, uid, userId, username, name, nombre, displayName, email } = user;
    for (const key of [id, uid, userId, username, name, nombre, displayName, email]) {
      names.set(normalizeIdentifier(key), getUserDisplayName(user, id));
    }
  }
  names.delete('');
  return names;
}

/** Deletes the events for good, all or none. */
export async function deleteTrackingDay(events: readonly RegistroRastreo[]): Promise<void> {
  if (events.length > MAX_ATOMIC_WRITES)
    throw new Error(`No se pueden eliminar más de ${MAX_ATOMIC_WRITES} registros a la vez.`);
  await writeAtomically(
    events.map(({ id }) => ({ action: 'delete', document: doc(db, 'registros_rastreo', id) })),
  );
}
