import type { Cliente } from '@/clients/record/cliente';
import { yieldToUi } from '@/core/lists/slicedWork';

/** Clients whose texts are worked out before others get their turn. */
const SLICE = 100;

const isWritten = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';

/** Everything that is written in the record, in lower case. */
const searchText = (client: Cliente) =>
  Object.values(client).filter(isWritten).join(' ').toLowerCase();

function isSameRecord(one: Cliente, other: Cliente): boolean {
  if (one === other) return true;
  for (const field in other) {
    if (one[field as keyof Cliente] !== other[field as keyof Cliente]) return false;
  }
  return Object.keys(one).length === Object.keys(other).length;
}

export interface ClientSearch {
  /** Gets ready for a list, in slices. */
  prepare(clients: readonly Cliente[], signal: AbortSignal): Promise<void>;
  /** Clients that hold every word of the query somewhere, in the order of the list. */
  find(clients: Cliente[], query: string): Cliente[];
}

/**
 * Search over a list that is replaced again and again: every order that comes in gives all clients new records.
 * The texts of those in which nothing changed are kept.
 */
export function createClientSearch(): ClientSearch {
  const known = new Map<string, { client: Cliente; text: string }>();

  const textOf = (client: Cliente) => {
    const entry = known.get(client.id);
    const text = entry && isSameRecord(entry.client, client) ? entry.text : searchText(client);
    if (entry?.client !== client) known.set(client.id, { client, text });
    return text;
  };

  return {
    async prepare(clients, signal) {
      for (const [place, client] of clients.entries()) {
        if (place % SLICE === 0) await yieldToUi();
        if (signal.aborted) return;
        textOf(client);
      }
    },
    find(clients, query) {
      const words = query.toLowerCase().split(/\s+/).filter(Boolean);
      if (!words.length) return clients;
      return clients.filter((client) => {
        const text = textOf(client);
        return words.every((word) => text.includes(word));
      });
    },
  };
}
