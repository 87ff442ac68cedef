import { toAuthEmail } from '@/core/cloud/loginAddress';
import { type AdminUser, mergeUserRemuneration } from '@/core/users/adminUsers';
import { normalizeIdentifier } from '@/core/users/userNames';

/** The user whom a personal dashboard is about; a bare one when the list doesn't hold them. */
export function findViewedUser(
  users: readonly AdminUser[],
  id: string,
  name: string | undefined,
): AdminUser | undefined {
  const wanted = normalizeIdentifier(name);
  return (
    users.find((user) => user.id === id) ??
    users.find(({ username }) => wanted && normalizeIdentifier(username) === wanted) ??
    mergeUserRemuneration([{ id, username: name || id, roleId: '' }], [])[0]
  );
}

/** Whoever looks at the dashboard; the first user when none is known by that account. */
export function findSignedInUser(
  users: readonly AdminUser[],
  account: { uid: string; email: string | null } | null,
): AdminUser | undefined {
  if (!account) return users[0];
  return (
    users.find(({ authUid }) => authUid === account.uid) ??
    // The App's list comes without the accounts' ids, but a login address is formed from the user name.
    users.find(({ username }) => toAuthEmail(username) === account.email) ??
    users[0]
  );
}
