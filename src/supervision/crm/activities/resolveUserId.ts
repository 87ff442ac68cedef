import { findUserByIdentifier } from '@/core/users/userNames';
import type { CrmUser } from '@/supervision/crm/crmWriteContext';

/** Id of the listed user that an owner id or name means, or "". The id goes first: two people may share a name. */
export function resolveUserId(users: CrmUser[], id: string, name: string): string {
  const user =
    users.find((listed) => listed.id === id) ??
    findUserByIdentifier(users, id) ??
    findUserByIdentifier(users, name);
  return user?.id ?? '';
}
