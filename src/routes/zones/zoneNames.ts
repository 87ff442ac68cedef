import { collection, getDocs } from 'firebase/firestore';
import { db, waitForAuthReady } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { toTrimmedText } from '@/core/text/trimmedText';

/**
 * Ids and names of the distribution zones, for the zone field of the client editor. A nameless zone stands under its
 * id; of names that differ only in case the first is kept. Rejects when the read fails.
 */
export async function loadZoneNames(): Promise<{ id: string; nombre: string }[]> {
  await waitForAuthReady();
  const zones = snapshotRecords<ZonaDistribucion>(
    await getDocs(collection(db, 'zonas_distribucion')),
  );
  const names = new Map<string, { id: string; nombre: string }>();
  for (const zone of zones) {
    const nombre = toTrimmedText(zone.nombre) || zone.id;
    const key = nombre.toLowerCase();
    if (!names.has(key)) names.set(key, { id: zone.id, nombre });
  }
  return [...names.values()];
}
