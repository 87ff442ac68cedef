import { firstFilledText } from '@/core/text/trimmedText';
import {
  clientAliases,
  expandClientAliases,
  routeEntryClientNames,
} from '@/seller/identity/clientIdentity';
import type { ProjectedRecord } from '@/seller/index/vendorDataIndex';

export interface ClientDirectory {
  /** The id of the client that a record means; of an unknown one its first alias, else its first name, else ''. */
  resolve(aliases: readonly string[], names: readonly string[]): string;
  displayName(clientId: string): string | undefined;
}

/** A client's id in the index is its code, where it has one. */
export function createClientDirectory(clients: readonly ProjectedRecord[]): ClientDirectory {
  const byAlias = new Map<string, string>();
  /** '' for a name that two clients share. */
  const byName = new Map<string, string>();
  const displayNames = new Map<string, string>();

  for (const client of clients) {
    const aliases = [...expandClientAliases(client.codigo), ...clientAliases(client)];
    const [clientId] = aliases;
    if (!clientId) continue;
    for (const alias of aliases) byAlias.set(alias, clientId);
    for (const name of routeEntryClientNames(null, client)) {
      byName.set(name, (byName.get(name) ?? clientId) === clientId ? clientId : '');
    }
    displayNames.set(clientId, firstFilledText(client.nombre_negocio, client.nombre, clientId));
  }
  // A code is its client's alone, even where another client's code or tax number reads the same without its hyphens.
  for (const clientId of displayNames.keys()) byAlias.set(clientId, clientId);

  const firstKnown = (keys: readonly string[], known: ReadonlyMap<string, string>) =>
    keys.map((key) => known.get(key)).find(Boolean);
  return {
    resolve: (aliases, names) =>
      firstKnown(aliases, byAlias) ?? firstKnown(names, byName) ?? aliases[0] ?? names[0] ?? '',
    displayName: (clientId) => displayNames.get(clientId),
  };
}
