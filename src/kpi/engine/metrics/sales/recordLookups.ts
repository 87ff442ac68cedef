import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { AdminUser } from '@/core/users/adminUsers';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';

/** A map for each list, which may be missing. Of two records with one key the first holds it. */
function lookupBy<T>(keysOf: (record: T) => readonly (string | undefined)[]) {
  const index = rememberForList((records: readonly T[]): ReadonlyMap<string, T> => {
    const byKey = new Map<string, T>();
    for (const record of records) {
      for (const key of keysOf(record)) if (key && !byKey.has(key)) byKey.set(key, record);
    }
    return byKey;
  });
  return (records: readonly T[] | undefined) => index(compactRecords(records));
}

export const clientsByCode = lookupBy<Cliente>(({ codigo }) => [codigo]);
export const clientsById = lookupBy<Cliente>(({ id }) => [id]);
export const clientsByIdOrCode = lookupBy<Cliente>(({ id, codigo }) => [id, codigo]);
export const usersById = lookupBy<AdminUser>(({ id }) => [id]);
export const productsBySku = lookupBy<Producto>(({ sku }) => [sku]);
export const productsByTrimmedSku = lookupBy<Producto>(({ sku }) => [sku?.trim()]);
export const productsByUpperCaseSku = lookupBy<Producto>(({ sku }) => [sku?.trim().toUpperCase()]);

/** The name under which indicators show a user; "" without one. */
export const shownUserName = (user: AdminUser | undefined): string =>
  user?.username || user?.name || '';

/** The first user with that id, else the first with that name in any letter case. */
export function findUser(
  users: readonly AdminUser[],
  id: string,
  name: string,
): AdminUser | undefined {
  const wanted = name.toLowerCase();
  return (
    usersById(users).get(id) ??
    users.find((user) => [user.username, user.name].some((own) => own?.toLowerCase() === wanted))
  );
}

export const segmentOf = (client: Cliente | undefined): string =>
  (client?.segmento || client?.segment || '').trim() || 'Sin Segmento';

/** The client's route, else the one on which the order was taken. */
export function routeOf(order: Pedido, byCode: ReadonlyMap<string, Cliente>): string {
  return byCode.get(order.clienteId)?.ruta || order.ruta || 'Sin Ruta';
}
