import { readWholeCollection } from '@/core/history/serverReads';
import { readZone, type ZonaDistribucion } from '@/core/records/zoneRecords';
import { zoneNameKey, zoneTimestamp } from '@/core/rules/zoneKeys';

export const ZONES_COLLECTION = 'zonas_distribucion';

const spanish = new Intl.Collator('es');

export const sortZones = (zones: readonly ZonaDistribucion[]) =>
  zones.toSorted((a, b) => spanish.compare(a.nombre, b.nombre));

/** From the server: one zone for each name, the newest, with its `duplicate_ids`. Rejects when the read fails. */
export async function loadZones(): Promise<ZonaDistribucion[]> {
  const stored = (await readWholeCollection(ZONES_COLLECTION)).map(({ id, data }) =>
    readZone(id, data),
  );
  const groups = new Map<unknown, ZonaDistribucion>();
  for (const zone of stored.sort((a, b) => zoneTimestamp(b) - zoneTimestamp(a))) {
    const key = zoneNameKey(zone.nombre) || zone;
    const newest = groups.get(key) ?? { ...zone, duplicate_ids: [] };
    groups.set(key, { ...newest, duplicate_ids: [...(newest.duplicate_ids ?? []), zone.id] });
  }
  return sortZones([...groups.values()]);
}

let kept: ZonaDistribucion[] = [];

/** The last list, kept for the life of the page. */
export const rememberedZones = {
  get: () => kept,
  set(zones: ZonaDistribucion[]) {
    kept = zones;
  },
};
