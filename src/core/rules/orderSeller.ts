import { rememberForList } from '@/core/lists/rememberForList';
import type { UserIdentity } from '@/core/users/userNames';
import { normalizeIdentifier } from '@/core/users/userNames';

/** Ids of users in lower case, as `isGivenTo` wants them. */
export const toUserIds = (ids: readonly unknown[]): ReadonlySet<string> =>
  new Set(ids.map(normalizeIdentifier).filter(Boolean));

export const userIdsOf = rememberForList((users: readonly UserIdentity[]) =>
  toUserIds(users.map(({ id }) => id)),
);

/**
 * Whether an order is that user's sale. The office may have given it to somebody else than who took it, and one alone
 * has it. Undefined when `vendedorId` is no user's id: then the names on the order tell.
 */
export function isGivenTo(
  order: { vendedorId?: unknown },
  userId: string,
  userIds: ReadonlySet<string>,
): boolean | undefined {
  const sellerId = normalizeIdentifier(order.vendedorId);
  return userIds.has(sellerId) ? sellerId === normalizeIdentifier(userId) : undefined;
}
