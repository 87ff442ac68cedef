import { doc, onSnapshot } from 'firebase/firestore';
import { useEffect, useState } from 'react';
import { db } from '@/core/cloud/cloudClient';
import { ROLES_COLLECTION } from '@/core/documents/collections';
import { keepTrying } from '@/core/live/reachability';
import type { Rol } from '@/core/records/rol';
import {
  forgetCachedAssignedRole,
  normalizeRole,
  readCachedAssignedRole,
  writeCachedAssignedRole,
} from '@/shell/session/assignedRole';

export interface AssignedRole {
  rolAsignado: Rol | null;
  /** The role document was read, found missing or can't be read. */
  resuelto: boolean;
  /** The cloud has no such role: somebody deleted it. */
  eliminado: boolean;
}

/** Follows the role document, as soon as somebody may read it. */
const watchRole = (
  roleId: string,
  onRole: (role: Rol | null) => void,
  onUnreadable: () => void,
): (() => void) =>
  keepTrying((onFailed) => {
    const fail = (message: string, error: unknown) => {
      console.error(message, error);
      onUnreadable();
      onFailed();
    };
    try {
      return onSnapshot(
        doc(db, ROLES_COLLECTION, roleId),
        { includeMetadataChanges: true },
        (snapshot) => {
          if (snapshot.exists()) onRole(normalizeRole({ ...snapshot.data(), id: snapshot.id }));
          // Offline, a role that this device never read looks like a missing one.
          else if (snapshot.metadata.fromCache) onUnreadable();
          else onRole(null);
        },
        (error) => fail('[Firestore] assigned role listener failed:', error),
      );
    } catch (error) {
      fail('[Firestore] get assigned role failed:', error);
      return () => {};
    }
  });

interface HeldRole {
  idRol: string;
  rol: Rol | null;
  resuelto: boolean;
  eliminado: boolean;
}

const cachedRole = (idRol: string): HeldRole => ({
  idRol,
  rol: readCachedAssignedRole(idRol),
  resuelto: false,
  eliminado: false,
});

/** Watches the role document of the signed-in user. */
export function useAssignedRole(input: { idRol: string; habilitado: boolean }): AssignedRole {
  const { idRol, habilitado } = input;
  const [held, setHeld] = useState<HeldRole>(() => cachedRole(idRol));
  const current = held.idRol === idRol ? held : cachedRole(idRol);

  useEffect(() => {
    if (!habilitado || !idRol) return;
    return watchRole(
      idRol,
      (rol) => {
        if (rol) writeCachedAssignedRole(rol);
        else forgetCachedAssignedRole(idRol);
        setHeld({ idRol, rol, resuelto: true, eliminado: rol === null });
      },
      () =>
        setHeld((last) => ({
          ...(last.idRol === idRol ? last : cachedRole(idRol)),
          resuelto: true,
        })),
    );
  }, [idRol, habilitado]);

  if (!habilitado) return { rolAsignado: null, resuelto: true, eliminado: false };
  if (!idRol) return { rolAsignado: null, resuelto: false, eliminado: false };
  return { rolAsignado: current.rol, resuelto: current.resuelto, eliminado: current.eliminado };
}
