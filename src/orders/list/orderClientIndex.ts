import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';

export interface ClientIndexEntry {
  client: Cliente;
  /** Business name, else the person's. */
  displayName: string;
  /** Lower-case text in which the list's search looks. */
  searchBlob: string;
}

/** Finds the client of an order by code, id or NIT. */
export interface OrderClientIndex {
  find(order: Pick<Pedido, 'clienteId'>): ClientIndexEntry | undefined;
}

export const UNNAMED_CLIENT = 'Cliente sin nombre';

const toKey = (value: unknown) => toTrimmedText(value).toUpperCase();

/** A name with single blanks; "" for a missing one. */
export function cleanClientName(name: unknown): string {
  return String(name ?? '')
    .replace(/\s+/g, ' ')
    .trim();
}

function toEntry(client: Cliente): ClientIndexEntry {
  const { codigo, id, nit, nombre_negocio, nombre, municipio, ciudad, departamento, barrio } =
    client;
  return {
    client,
    displayName: cleanClientName(nombre_negocio) || cleanClientName(nombre) || UNNAMED_CLIENT,
    searchBlob: [codigo, id, nit, nombre_negocio, nombre, municipio, ciudad, departamento, barrio]
      .map((value) => String(value ?? '').toLowerCase())
      .filter(Boolean)
      .join(' '),
  };
}

/** Built once a client list. Where two clients share a key, the first keeps it. */
export const buildOrderClientIndex: (clientes: readonly Cliente[]) => OrderClientIndex =
  rememberForList((clientes) => {
    const entries = new Map<string, ClientIndexEntry>();
    for (const client of clientes) {
      const entry = toEntry(client);
      for (const value of [client.codigo, client.id, client.nit]) {
        const key = toKey(value);
        if (key && !entries.has(key)) entries.set(key, entry);
      }
    }
    // Most orders hold the key as it is.
    return { find: ({ clienteId }) => entries.get(clienteId) ?? entries.get(toKey(clienteId)) };
  });
