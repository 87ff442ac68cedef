import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import type { LatLng } from '@/core/rules/geometry';
import { stripAccents } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';

/** Zones whose names give the same key are one zone. Punctuation tells names apart. */
export function zoneNameKey(name: unknown): string {
  return stripAccents(toTrimmedText(name)).replace(/\s+/g, ' ').toUpperCase();
}

/** Trimmed, upper case. */
export function clientKey(idOrCode: unknown): string {
  return toTrimmedText(idOrCode).toUpperCase();
}

/** Milliseconds of the last save; 0 when the zone doesn't say. */
export function zoneTimestamp(
  zone: Pick<ZonaDistribucion, 'actualizado_en' | 'creado_en'>,
): number {
  return Date.parse(zone.actualizado_en || zone.creado_en || '') || 0;
}

/** Squared degrees, for comparing zones; Infinity below three vertices. */
export function polygonArea(vertices: readonly LatLng[]): number {
  if (vertices.length < 3) return Number.POSITIVE_INFINITY;
  const twiceTheArea = vertices.reduce((sum, vertex, place) => {
    const previous = vertices.at(place - 1) ?? vertex;
    return sum + previous.lng * vertex.lat - vertex.lng * previous.lat;
  }, 0);
  return Math.abs(twiceTheArea) / 2;
}
