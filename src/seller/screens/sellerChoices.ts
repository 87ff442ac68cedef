/*
 * Builds the id and name pairs from which a client's seller is chosen, and makes sure that the
 * signed-in user can be chosen too. Both exported functions pass their users to one helper; they
 * differ in whom they offer and in the name under which a missing signed-in user is added.
 */
import { toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { isSellerRole } from '@/core/users/roleCategories';
import { resolveUserDisplayName } from '@/core/users/userNames';

/** The client editor stores `nombre` as the client's seller. */
export interface SellerChoice {
  id: string;
  nombre: string;
}

function choicesWith(users: readonly AdminUser[], signedIn: SellerChoice): SellerChoice[] {
  const choices = users.map(({ id, username }) => ({ id, nombre: username || id }));
  // Either field may match, so a signed-in id that equals somebody's username adds no second
  // choice.
  const isOffered = choices.some(({ id, nombre }) =>
    [id, nombre].map(toTrimmedText).includes(signedIn.id),
  );
  return isOffered || !signedIn.id ? choices : [...choices, signedIn];
}

/** Everybody, since a stored client may belong to anybody. */
export const sellerOptionsForClientScreen = (users: readonly AdminUser[], userId: string) =>
  choicesWith(users, { id: userId, nombre: userId });

export function sellerOptionsForNewClient(users: readonly AdminUser[], userId: string) {
  // With no seller among the users, everybody is offered instead.
  const sellers = users.filter(({ roleId }) => isSellerRole(roleId));
  const nombre = resolveUserDisplayName(users, userId, userId);
  return choicesWith(sellers.length > 0 ? sellers : users, { id: userId, nombre });
}
