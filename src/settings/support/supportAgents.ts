import { type RolePermissions, roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { Usuario } from '@/core/users/userRecords';
import type { SupportActor } from '@/settings/support/supportRecords';

/** A user whose role holds one of them is a support agent. */
const SUPPORT_PERMISSIONS = [
  'soporte:ver',
  'soporte:gestionar',
  'soporte:asignar',
  'soporte:resolver',
] as const;

type User = Partial<Usuario>;

const spanish = new Intl.Collator('es');

const supportUserName = (user: User | null, nameless = 'Sistema'): string =>
  firstFilledText(user?.displayName, user?.name, user?.username, user?.id, nameless);

export const toSupportActor = (user: User | null, nameless?: string): SupportActor => ({
  id: toTrimmedText(user?.id),
  name: supportUserName(user, nameless),
  role: toTrimmedText(user?.roleId),
});

/** By name. Of a user who is listed twice the first copy decides, also when it is inactive. */
export function listActiveUsers(users: readonly User[]): SupportActor[] {
  const firstCopies = new Map<string, User>();
  for (const user of users) {
    const id = toTrimmedText(user.id);
    if (id && !firstCopies.has(id)) firstCopies.set(id, user);
  }
  return [...firstCopies.values()]
    .filter(({ activo }) => activo !== false)
    .map((user) => toSupportActor(user))
    .sort((a, b) => spanish.compare(a.name, b.name));
}

/** Those who are told of new tickets. */
export const listSupportAgents = (
  users: readonly User[],
  roles: readonly RolePermissions[],
): SupportActor[] =>
  listActiveUsers(users).filter(({ role }) =>
    roleIdHasAnyPermission(role, SUPPORT_PERMISSIONS, roles),
  );
