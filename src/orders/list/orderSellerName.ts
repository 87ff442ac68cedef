import { rememberForList } from '@/core/lists/rememberForList';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { findUserByIdentifier, getUserDisplayName } from '@/core/users/userNames';
import type { Usuario } from '@/core/users/userRecords';
import { toTitleCase } from '@/orders/list/orderText';

const UNKNOWN = 'N/A';

/** Ids of users, of the database and of identity documents; an address is never one. */
const MACHINE_ID = /^(?:u-\d{6,}|[\w-]{18,}|\d{7,})$/i;

const SPANISH_LETTER = /[a-záéíóúüñ]/gi;

const looksLikeMachineId = (text: string) => MACHINE_ID.test(text.trim());

/** Names typed in one letter case throughout become title case. */
function cleanName(name: string): string {
  const text = name.replace(/\s+/g, ' ').trim();
  if (!text || looksLikeMachineId(text)) return UNKNOWN;
  const letters = text.match(SPANISH_LETTER)?.join('') ?? '';
  const hasOneCase = letters === letters.toUpperCase() || letters === letters.toLowerCase();
  return hasOneCase ? toTitleCase(text) : text;
}

function nameSeller(
  adminUsers: readonly Usuario[],
  identifiers: readonly string[],
  names: readonly string[],
): string {
  for (const identifier of identifiers) {
    const user = identifier ? findUserByIdentifier(adminUsers, identifier) : undefined;
    if (!user) continue;
    const name = cleanName(getUserDisplayName(user, names.find(Boolean)));
    return name === UNKNOWN ? user.username || user.id : name;
  }
  return cleanName(names.find((name) => name && !looksLikeMachineId(name)) ?? '');
}

/** Gives, once a user list, the function that names the seller of an order. */
export const createOrderSellerNameResolver: (
  adminUsers: readonly Usuario[],
) => (order: Pedido) => string = rememberForList((adminUsers) => {
  // A few sellers take thousands of orders.
  const resolved = new Map<string, string>();
  return ({ vendedorId, creadoPorId, vendedorNombre, creadoPorNombre, creadoPor, creado_por }) => {
    const key = `${vendedorId}\n${creadoPorId}\n${vendedorNombre}\n${creadoPorNombre}\n${creadoPor}\n${creado_por}`;
    let name = resolved.get(key);
    if (name === undefined) {
      name = nameSeller(
        adminUsers,
        [vendedorId, creadoPorId, vendedorNombre, creadoPor, creado_por].map(toTrimmedText),
        [vendedorNombre, creadoPorNombre, creadoPor, creado_por].map(toTrimmedText),
      );
      resolved.set(key, name);
    }
    return name;
  };
});
