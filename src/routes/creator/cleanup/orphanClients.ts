import { isPayee } from '@/routes/creator/data/creatorRecords';

/** What the clean-up writes. Comparisons are exact, so "SIN RUTA" becomes this too. */
export const RELEASED_ROUTE = 'Sin Ruta';

/** Document ids of the clients whose `ruta` names no route; suppliers and beneficiaries never count. */
export function findOrphanClients(
  routeNames: Iterable<unknown>,
  clients: readonly { id: string; ruta?: unknown; tipo_contacto?: unknown }[],
): string[] {
  const known = new Set([...routeNames, RELEASED_ROUTE]);
  return clients
    .filter((client) => client.ruta && !known.has(client.ruta) && !isPayee(client))
    .map(({ id }) => id);
}
