import { doc, getDoc } from 'firebase/firestore';
import { db, waitForAuthReady } from '@/core/cloud/cloudClient';
import { ROLES_COLLECTION } from '@/core/documents/collections';
import type { Rol } from '@/core/records/rol';
import {
  forgetCachedAssignedRole,
  normalizeRole,
  readCachedAssignedRole,
  writeCachedAssignedRole,
} from '@/shell/session/assignedRole';

/** The role document, kept for the session that begins; null when there is none. */
export async function readRoleDocument(roleId: string): Promise<Rol | null> {
  await waitForAuthReady();
  const found = await getDoc(doc(db, ROLES_COLLECTION, roleId));
  if (!found.exists()) {
    forgetCachedAssignedRole(roleId);
    return null;
  }
  const role = normalizeRole({ ...found.data(), id: found.id });
  writeCachedAssignedRole(role);
  return role;
}

/** The role of a session that begins; one that names a role without a readable document is refused. */
export async function loadRoleForLogin(roleId: string): Promise<Rol | null> {
  if (!roleId) return null;
  const role = readCachedAssignedRole(roleId) ?? (await readRoleDocument(roleId));
  if (!role) throw new Error('No fue posible cargar los permisos del rol asignado.');
  return role;
}
