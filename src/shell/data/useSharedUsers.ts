/*
 * Subscribes to the user directory for the signed-in user and merges the pay rules in at render
 * time, so changed rules need no new subscription.
 */
import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { type AdminUser, mergeUserRemuneration, normalizeUser } from '@/core/users/adminUsers';
import { subscribeUsers } from '@/core/users/userDirectory';
import type { Usuario } from '@/core/users/userRecords';

export interface SharedUsers {
  adminUsers: AdminUser[];
  loading: boolean;
  /** In memory only. */
  set: Dispatch<SetStateAction<AdminUser[]>>;
}

interface HeldUsers {
  user: string | null;
  users: Usuario[];
  loading: boolean;
}

/** Every user with the pay rule that holds for them, live. */
export function useSharedUsers(
  user: string | null,
  rules: readonly RemuneracionRule[],
): SharedUsers {
  const [held, setHeld] = useState<HeldUsers>({ user, users: [], loading: true });
  // Another session starts from an empty list in the same render, so the former user's data is not
  // painted.
  if (held.user !== user) setHeld({ user, users: [], loading: true });

  useEffect(() => {
    if (!user) return;
    // Called without a list after a failure: the users held so far stay, and only the waiting
    // ends.
    const settle = (users?: Usuario[]) =>
      setHeld((current) => ({ user, users: users ?? current.users, loading: false }));
    return subscribeUsers(
      normalizeUser,
      settle,
      (error) => {
        console.error('[Users] subscribeMergedUsers failed:', error);
        settle();
      },
      { orderByField: 'username' },
    );
  }, [user]);

  return {
    adminUsers: mergeUserRemuneration(held.users, rules),
    loading: user !== null && held.loading,
    // A function gets the merged users, the same form that adminUsers has.
    set: (next) =>
      setHeld((current) => ({
        ...current,
        users:
          typeof next === 'function' ? next(mergeUserRemuneration(current.users, rules)) : next,
      })),
  };
}
