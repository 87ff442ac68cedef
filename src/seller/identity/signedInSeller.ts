import type { AdminUser } from '@/core/users/adminUsers';
import type { Sesion } from '@/core/users/sessionRecord';
import { findUserByIdentifier, getUserDisplayName } from '@/core/users/userNames';
import { createSellerOwnership } from '@/seller/index/sellerOwnership';

export interface SignedInSeller {
  userId: string;
  /** Absent until the users have arrived. */
  profile?: AdminUser;
  name: string;
  roleId: string;
  /** Whether the text is one of the seller's ids, names or addresses. */
  goesBy(identifier: unknown): boolean;
  ownsVisit(visit: object): boolean;
}

export function describeSeller(session: Sesion, users: readonly AdminUser[]): SignedInSeller {
  const userId = session.user;
  const profile = findUserByIdentifier(users, userId) ?? undefined;
  const name = getUserDisplayName(profile, userId);
  const owners = [{ ...profile }, { name, displayName: session.displayName }].map((names) =>
    createSellerOwnership(userId, names, []),
  );
  return {
    userId,
    profile,
    name,
    roleId: profile?.roleId || session.roleId || session.role,
    goesBy: (vendedorId) => owners.some((owner) => owner.ownsOrder({ vendedorId })),
    ownsVisit: (visit) => owners.some((owner) => owner.ownsVisit({ ...visit })),
  };
}
