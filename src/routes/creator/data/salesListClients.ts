/*
 * Translates the entries of the rotation assistant's list into client keys of the current pool.
 * Each entry is looked up by its code first and by name and place only when that fails; entries
 * that match nobody are dropped.
 */
import type { Cliente } from '@/core/records/cliente';
import type { RotationSalesListEntry } from '@/core/storage/rotationSalesList';
import { foldText } from '@/core/text/foldText';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';

type NamedClient = Pick<
  RotationSalesListEntry,
  'clientId' | 'clientName' | 'city' | 'neighborhood'
>;

/** Keys of the pool's clients that the rotation assistant's list names: by code, else by name and place. */
export function matchSalesListClients(
  entries: readonly NamedClient[],
  pool: readonly Cliente[],
): Set<string> {
  if (entries.length === 0) return new Set();
  const keysOf = ({ id, codigo }: Cliente) => distinctTexts([id, codigo]);
  // When two clients share a key, the later one in the pool wins.
  const byKey = new Map(pool.flatMap((client) => keysOf(client).map((key) => [key, client])));
  const byName = new Map<string, Cliente[]>();
  for (const client of pool) {
    const name = foldText(client.nombre);
    byName.set(name, [...(byName.get(name) ?? []), client]);
  }

  const findByName = ({ clientName, city, neighborhood }: NamedClient) => {
    // With namesakes in Cali and Pasto, an entry for Bogotá matches neither; a single namesake
    // would be taken despite the other town.
    const namesakes = byName.get(foldText(clientName)) ?? [];
    const inTown = namesakes.filter(({ ciudad }) => foldText(ciudad) === foldText(city));
    return (
      inTown.find(({ barrio }) => foldText(barrio) === foldText(neighborhood)) ??
      inTown[0] ??
      (namesakes.length === 1 ? namesakes[0] : undefined)
    );
  };

  return new Set(
    entries.flatMap((entry) => {
      const client = byKey.get(toTrimmedText(entry.clientId)) ?? findByName(entry);
      // Both id and code go in, so a lookup by either one finds the client.
      return client ? keysOf(client) : [];
    }),
  );
}
