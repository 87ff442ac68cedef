/*
 * Tells which orders are a client's invoices, which number they carry and who sold them. The
 * seller is found through a map from users' ids and names to the name to display; `userNames`
 * normalizes its keys, and `invoiceSeller` normalizes what it looks up in the same way.
 */
import { newestFirst } from '@/clients/intelligence/clientOrders';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeIdentifier } from '@/core/users/userNames';
import type { Usuario } from '@/core/users/userRecords';

/** The client's orders of every state, newest first; those without a readable date come last. */
export function invoicesOfClient(
  orders: readonly Pedido[],
  { codigo }: Pick<Cliente, 'codigo'>,
): Pedido[] {
  return newestFirst(orders.filter(({ clienteId }) => clienteId === codigo));
}

export const invoiceNumber = ({ facturaNum, id }: Pedido) => facturaNum || id;

const userNames = rememberForList((users: readonly Usuario[]) => {
  const names = new Map<string, string>();
  for (const { id, uid, username, nombre, name } of users) {
    const shown = username || nombre || name;
    if (!shown) continue;
    for (const value of [id, uid, username, nombre]) {
      const key = normalizeIdentifier(value);
      // If two users share a key, the later one in the list wins.
      if (key) names.set(key, shown);
    }
  }
  return names;
});

/** Ids such as "u-17" or "carlos_ruiz". */
const looksLikeId = (text: string) => text.startsWith('u-') || /[_-]/.test(text);

/** Name of whoever took the order; "N/A" when it names nobody. */
export function invoiceSeller(order: Pedido, users: readonly Usuario[]): string {
  const { vendedorNombre, creado_por, creadoPor, vendedorId, usuario, usuarioId } = order;
  const candidates = [vendedorNombre, creado_por, creadoPor, vendedorId, usuario, usuarioId]
    .filter(Boolean)
    .map(String);
  const names = userNames(users);
  // The first candidate that gives a name wins. An unknown text that looks like an id is passed
  // over for a later one: "carlos_ruiz" with `vendedorId` "u-1" gives the name of user u-1.
  for (const candidate of candidates) {
    const key = normalizeIdentifier(candidate);
    const name = names.get(key) ?? (looksLikeId(key) ? undefined : candidate);
    if (name) return name;
  }
  // Only unknown ids are left by now, so the first is shown as it stands, such as "u-999".
  return candidates[0] ?? 'N/A';
}
