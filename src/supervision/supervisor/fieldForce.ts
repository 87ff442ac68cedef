import type { Cliente } from '@/core/records/cliente';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { isMerchandiserRole, isSellerRole } from '@/core/users/roleCategories';
import { getUserDisplayName, normalizeIdentifier } from '@/core/users/userNames';

/** Interventions share their collection with the day summaries of the field force. */
export const isIntervention = ({ rol }: ResumenDiario): boolean =>
  normalizeIdentifier(rol).includes('supervisor');

export const sellersOf = (users: readonly AdminUser[]) =>
  users.filter(({ roleId }) => isSellerRole(roleId));

export const commercialTeamOf = (users: readonly AdminUser[]) =>
  users.filter(({ roleId }) => isSellerRole(roleId) || isMerchandiserRole(roleId));

export const personName = (user: AdminUser): string => getUserDisplayName(user, user.id);

export const shopName = (client: Cliente): string =>
  firstFilledText(client.nombre_negocio, client.nombre);

/** Names the owner where the shop goes by another name; "" otherwise. */
export function shopOwnerLine(client: Cliente): string {
  const owner = toTrimmedText(client.nombre);
  return owner && owner.toLowerCase() !== shopName(client).toLowerCase() ? `Cliente: ${owner}` : '';
}

/** The first `most` records of which one text holds what was typed. */
export function firstMatches<T>(
  records: readonly T[],
  typed: string,
  textsOf: (record: T) => unknown[],
  most = records.length,
): T[] {
  const wanted = normalizeIdentifier(typed);
  const found: T[] = [];
  for (const record of records) {
    if (found.length === most) break;
    if (textsOf(record).some((text) => normalizeIdentifier(text).includes(wanted)))
      found.push(record);
  }
  return found;
}
