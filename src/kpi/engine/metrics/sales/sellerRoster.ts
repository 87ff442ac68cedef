import { rememberForList } from '@/core/lists/rememberForList';
import type { Pedido } from '@/core/records/orderRecord';
import { userIdsOf } from '@/core/rules/orderSeller';
import type { AdminUser } from '@/core/users/adminUsers';
import { isSellerRole } from '@/core/users/roleCategories';
import { normalizeIdentifier } from '@/core/users/userNames';

export interface SellerRoster {
  activeUsers: readonly AdminUser[];
  activeVendorUsers: readonly AdminUser[];
  activeVendorTokens: ReadonlySet<string>;
  inactiveVendorTokens: ReadonlySet<string>;
  userIds: ReadonlySet<string>;
}

/** Ids, names and address of a user, trimmed, in lower case. */
export function userIdentityTokens(user: AdminUser): string[] {
  return [user.id, user.uid, user.userId, user.username, user.name, user.nombre, user.email]
    .map(normalizeIdentifier)
    .filter(Boolean);
}

const isActive = (user: AdminUser) => user.activo !== false;

/** Remembered for each list of users. */
export const sellerRoster = rememberForList((users: readonly AdminUser[]): SellerRoster => {
  const sellers = users.filter((user) => isSellerRole(user.roleId));
  const activeVendorUsers = sellers.filter(isActive);
  const inactiveSellers = sellers.filter((user) => !isActive(user));
  return {
    activeUsers: users.filter(isActive),
    activeVendorUsers,
    activeVendorTokens: new Set(activeVendorUsers.flatMap(userIdentityTokens)),
    inactiveVendorTokens: new Set(inactiveSellers.flatMap(userIdentityTokens)),
    userIds: userIdsOf(users),
  };
});

const OWNER_FIELDS = [
  'vendedorId',
  'userId',
  'creadoPor',
  'creado_por',
  'vendedorNombre',
  'vendedor',
] as const;

const GIVEN_TO = ['vendedorId'] as const;

/** A name that an active seller shares doesn't count against the order. */
export function isInactiveSellerOrder(order: Pedido, roster: SellerRoster): boolean {
  if (!roster.inactiveVendorTokens.size) return false;
  const isGiven = roster.userIds.has(normalizeIdentifier(order.vendedorId));
  // Who took it says nothing of an order that the office gave to somebody else.
  return (isGiven ? GIVEN_TO : OWNER_FIELDS).some((field) => {
    if (!order[field]) return false;
    const token = normalizeIdentifier(order[field]);
    return roster.inactiveVendorTokens.has(token) && !roster.activeVendorTokens.has(token);
  });
}
