import { filterInSlices, forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';

const isWritten = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';

const texts = new WeakMap<Cliente, string>();

/** Everything that is written in the record, in lower case. */
function searchText(client: Cliente): string {
  let text = texts.get(client);
  if (text === undefined) {
    text = Object.values(client).filter(isWritten).join(' ').toLowerCase();
    texts.set(client, text);
  }
  return text;
}

/** Search text by document id. */
export type ClientIndex = ReadonlyMap<string, string>;

export async function indexClients(
  clients: readonly Cliente[],
  signal: AbortSignal,
): Promise<ClientIndex> {
  const index = new Map<string, string>();
  await forEachInSlices(clients, (client) => index.set(client.id, searchText(client)), signal);
  return index;
}

/**
 * Clients that hold every word of the query somewhere, in the order of the list. The index may be that of the list
 * before: each order that comes in gives all clients new records, and typing doesn't wait for their texts.
 */
export async function findClients(
  clients: Cliente[],
  query: string,
  index: ClientIndex,
  signal: AbortSignal,
): Promise<Cliente[]> {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  if (!words.length) return clients;
  const holdsAll = (client: Cliente) => {
    const text = index.get(client.id) ?? searchText(client);
    return words.every((word) => text.includes(word));
  };
  return filterInSlices(clients, holdsAll, signal);
}
