import type { Cliente } from '@/core/records/cliente';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { clientKey } from '@/core/rules/zoneKeys';
import { type ClientUpdate, writeClientUpdates } from '@/routes/services/clientWrites';
import { clientIdOf } from '@/routes/zones/clientGps';
import { indexPool, smallestFirst } from '@/routes/zones/zonePersistence';
import { loadZones } from '@/routes/zones/zoneStore';

function outdatedClients(
  pool: readonly Cliente[],
  zones: readonly ZonaDistribucion[],
): ClientUpdate[] {
  const clients = indexPool(pool);
  const names = new Map<Cliente, string>();
  for (const zone of smallestFirst(zones)) {
    for (const key of zone.clientes_incluidos.map(clientKey)) {
      const client = key && clients.get(key);
      if (client && !names.has(client)) names.set(client, zone.nombre);
    }
  }
  return [...names].flatMap(([client, zona]) =>
    zona && zona.trim() !== client.zona?.trim() ? { id: clientIdOf(client), data: { zona } } : [],
  );
}

/** `signature` keeps a repair from being written twice; `writes` counts those that the screen has begun. */
export interface RepairMemory {
  signature: string;
  writes: number;
}

/** Corrects the `zona` of clients whose record doesn't name the smallest zone that lists them. Never rejects. */
export async function repairOutdatedClientZones(
  pool: readonly Cliente[],
  zones: readonly ZonaDistribucion[],
  memory: RepairMemory,
): Promise<void> {
  const signature = outdatedClients(pool, zones)
    .map(({ id, data }) => `${id}:${data.zona}`)
    .sort()
    .join('|');
  const { signature: last, writes } = memory;
  memory.signature = signature;
  if (!signature || signature === last) return;
  try {
    // The client may follow a zone that somebody else has just saved: two open screens would undo each other for ever.
    const current = await loadZones();
    if (memory.writes === writes) await writeClientUpdates(outdatedClients(pool, current));
    else memory.signature = '';
  } catch (error) {
    memory.signature = '';
    console.error('[ZoneManager] No se pudieron reparar zonas desactualizadas:', error);
  }
}
