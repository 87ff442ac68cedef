import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { AdminUser } from '@/core/users/adminUsers';
import { isSellerRole } from '@/core/users/roleCategories';
import { normalizeIdentifier } from '@/core/users/userNames';

/** To whom an order can be assigned. */
export const activeSellers = rememberForList((users: readonly AdminUser[]) =>
  users.filter(({ roleId, activo }) => isSellerRole(roleId) && activo !== false),
);

/** The active seller whom a text names by id or by user name, also by a part of it. */
export function findActiveSeller(
  users: readonly AdminUser[],
  text: string | undefined,
): AdminUser | undefined {
  const wanted = normalizeIdentifier(text);
  if (!wanted) return undefined;
  const sellers = activeSellers(users);
  const isNamed = (value: unknown) => normalizeIdentifier(value) === wanted;
  return (
    sellers.find(({ id, username }) => isNamed(id) || isNamed(username)) ??
    sellers.find(({ username }) => normalizeIdentifier(username).includes(wanted))
  );
}

/** User id of the order's seller; "" when that one sells no more. */
export function orderSellerId(order: Pedido, users: readonly AdminUser[]): string {
  const { vendedorId, vendedorNombre, vendedor, creadoPor, creado_por } = order;
  const named = vendedorId || vendedorNombre || vendedor || creadoPor || creado_por;
  return findActiveSeller(users, named)?.id ?? '';
}

/** User id of whoever a new order of the client is assigned to; "" while nobody sells. */
export function clientSellerId(client: Cliente | undefined, users: readonly AdminUser[]): string {
  return (findActiveSeller(users, client?.vendedor) ?? activeSellers(users)[0])?.id ?? '';
}
