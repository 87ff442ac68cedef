import type { AccessRequest, Fields } from '../../contract';
import { type Person, type ReadDocument, textOf } from '../person';
import type { FullAccessPath } from './accessRow';

const FULL_ACCESS = 'admin:full_access';

const holdsFullAccess = (role: Fields | null) =>
  Array.isArray(role?.permissions) && role.permissions.includes(FULL_ACCESS);

export const roleHasFullAccess = (roleId: string, read: ReadDocument): boolean =>
  roleId !== '' && holdsFullAccess(read(`roles/${roleId}`));

const profileHasFullAccess = (userId: string, read: ReadDocument): boolean =>
  userId !== '' && roleHasFullAccess(textOf(read(`usuarios/${userId}`)?.roleId), read);

/**
 * Whether a write of somebody without full access would touch a person or role that has it, give it to anybody, or
 * change the own role.
 */
export function touchesFullAccess(
  through: FullAccessPath,
  { path, before, after, read }: AccessRequest,
  person: Person,
): boolean {
  const id = path.slice(path.lastIndexOf('/') + 1);
  const states = [before, after].filter((fields) => fields !== null);
  switch (through) {
    case 'role':
      return states.some(holdsFullAccess);
    case 'credentials':
      return profileHasFullAccess(id, read);
    case 'profile': {
      const changesOwnRole = id === person.userId && after?.roleId !== person.profile.roleId;
      return changesOwnRole || states.some(({ roleId }) => roleHasFullAccess(textOf(roleId), read));
    }
    case 'accountEntry': {
      // The entry says whose rights an account has: one's own leads nowhere else.
      const leavesOwnProfile = id === person.uid && after?.userId !== person.userId;
      return (
        leavesOwnProfile || states.some(({ userId }) => profileHasFullAccess(textOf(userId), read))
      );
    }
  }
}
