import { arrayRemove, arrayUnion, type DocumentData, doc } from 'firebase/firestore';
import { positionFields } from '@/clients/editor/clientForm';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { isPointInPolygon, type LatLng } from '@/core/rules/geometry';
import { clientKey, polygonArea } from '@/core/rules/zoneKeys';
import { writeClientUpdates } from '@/routes/services/clientWrites';
import { clientIdOf } from '@/routes/zones/clientGps';
import { ZONES_COLLECTION } from '@/routes/zones/zoneStore';

const NO_ZONE = 'SIN ZONA';

/** Each client under the `clientKey` of its code and of its document id; the id counts first. */
export const indexPool = rememberForList(
  (pool: readonly Cliente[]) =>
    new Map(
      (['codigo', 'id'] as const).flatMap((field) =>
        pool.map((client) => [clientKey(client[field]), client] as const),
      ),
    ),
);

/** Equal ones keep their order. */
export const smallestFirst = (zones: readonly ZonaDistribucion[]) =>
  zones.toSorted((a, b) => polygonArea(a.coordenadas) - polygonArea(b.coordenadas) || 0);

const zoneDocument = (id: string) => doc(db, ZONES_COLLECTION, requireDocumentId(id));

export interface ClientZonesChange {
  /** Client ids that the zone listed before, and those it lists now. */
  previousIds: readonly string[];
  newIds: readonly string[];
  zoneName: string;
  zoneId: string;
  zoneWrite: { kind: 'set' | 'update'; data: Partial<ZonaDistribucion> };
  zones: readonly ZonaDistribucion[];
  pool: readonly Cliente[];
}

/** Writes a zone together with the `zona` of the clients that it gained and lost. Rejects with the database's error. */
export async function setClientZones(change: ClientZonesChange): Promise<void> {
  const { previousIds, newIds, zoneName, zoneId, zoneWrite, zones, pool } = change;
  const names = new Map(newIds.map((id) => [id, zoneName]));
  for (const id of previousIds) {
    if (names.has(id)) continue;
    const other = zones.find((zone) => zone.id !== zoneId && zone.clientes_incluidos.includes(id));
    names.set(id, other?.nombre || NO_ZONE);
  }
  // A list may name a client by its code where the new one has its id; the zone that it stays in holds.
  const clients = indexPool(pool);
  const staying = new Set(newIds.map((id) => clients.get(clientKey(id))));
  const updates = [...names].flatMap(([id, zona]) => {
    const client = clients.get(clientKey(id));
    const isSettled =
      client && (client.zona === zona || (zona !== zoneName && staying.has(client)));
    return isSettled ? [] : { id, data: { zona } };
  });
  const action = zoneWrite.kind === 'set' ? 'merge' : 'update';
  await writeClientUpdates(updates, {
    before: [{ action, document: zoneDocument(zoneId), fields: zoneWrite.data }],
  });
}

/** Deletes the zone with its duplicates, and tells how many documents went. */
export async function deleteZoneGroup({ id, duplicate_ids }: ZonaDistribucion): Promise<number> {
  const ids = duplicate_ids?.length ? duplicate_ids : [id];
  await writeAtomically(ids.map((each) => ({ action: 'delete', document: zoneDocument(each) })));
  return ids.length;
}

/** Stores a client's position and moves the client into the smallest zone that holds it, the `target`. */
export async function saveClientPosition(input: {
  client: Cliente;
  position: LatLng;
  zones: readonly ZonaDistribucion[];
  openZoneId: string | null;
}): Promise<{ target: ZonaDistribucion | null; released: string[] }> {
  const { client, position, zones, openZoneId } = input;
  const id = clientIdOf(client);
  const document = doc(db, 'clientes', requireDocumentId(id));
  const update = (fields: DocumentData): DocumentWrite => ({ action: 'update', document, fields });
  await writeAtomically([update(positionFields(position.lat, position.lng))]);

  const target =
    smallestFirst(zones).find((zone) => isPointInPolygon(position, zone.coordenadas)) ?? null;
  const released = zones
    .filter(
      (zone) => zone !== target && (zone.id === openZoneId || zone.clientes_incluidos.includes(id)),
    )
    .map((zone) => zone.id);
  const relist = (zoneId: string, clientes_incluidos: unknown): DocumentWrite => ({
    action: 'update',
    document: zoneDocument(zoneId),
    fields: { clientes_incluidos },
  });
  await writeAtomically([
    ...released.map((zoneId) => relist(zoneId, arrayRemove(id))),
    ...(target ? [relist(target.id, arrayUnion(id))] : []),
    update({ zona: target?.nombre || NO_ZONE }),
  ]);
  return { target, released };
}
