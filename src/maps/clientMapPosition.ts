import type { LatLng } from '@/core/rules/geometry';

type MapCoordinate = number | string | null;

/** What the map reads of a client or route entry; all fields are optional. */
export interface MapClient {
  id?: string;
  codigo?: string;
  nombre_negocio?: string;
  razon_social?: string;
  nombre?: string;
  contacto?: string;
  nombre_contacto?: string;
  direccion?: string;
  barrio?: string;
  hood?: string;
  lat?: MapCoordinate;
  lng?: MapCoordinate;
  gps_lat?: MapCoordinate;
  gps_lon?: MapCoordinate;
  latitud?: MapCoordinate;
  longitud?: MapCoordinate;
  /** A map link, or any text that holds a coordinate pair. */
  gps_url?: string;
}

/** Forms in which links and texts name a point, in the order in which they are believed. */
const POINT_FORMS = [
  /@([+-]?\d+\.\d+),([+-]?\d+\.\d+)/,
  /q=([+-]?\d+\.\d+),([+-]?\d+\.\d+)/,
  /ll=([+-]?\d+\.\d+),([+-]?\d+\.\d+)/,
  /(?<!\d)([+-]?\d{1,2}\.\d+),\s*([+-]?\d{1,3}\.\d+)/,
  /!3d([+-]?\d+\.\d+)!4d([+-]?\d+\.\d+)/,
  /place\/([+-]?\d+\.\d+),([+-]?\d+\.\d+)/,
];

/** A coordinate of 0 stands for one that was never filled in. */
function toPoint(latitude: unknown, longitude: unknown): LatLng | null {
  const lat = Number.parseFloat(String(latitude ?? ''));
  const lng = Number.parseFloat(String(longitude ?? ''));
  return lat && lng && Number.isFinite(lat) && Number.isFinite(lng) ? { lat, lng } : null;
}

/** Reads a coordinate pair out of a map link of any known form, or out of a plain text. */
export function parseMapLinkCoords(text?: string | null): LatLng | null {
  if (!text) return null;
  const link = text.replace(/%2C/gi, ',');
  for (const form of POINT_FORMS) {
    const [, latitude, longitude] = form.exec(link) ?? [];
    const point = toPoint(latitude, longitude);
    if (point) return point;
  }
  return null;
}

const storedPoint = (record: MapClient) =>
  toPoint(record.gps_lat, record.gps_lon) ??
  toPoint(record.latitud, record.longitud) ??
  parseMapLinkCoords(record.gps_url);

/** Position of a record, from its coordinate fields, else from its map link. */
export function clientMapPosition(record: MapClient): LatLng | null {
  return toPoint(record.lat, record.lng) ?? storedPoint(record);
}

/**
 * Where the map shows a client by itself; null when nothing tells. `lat` and `lng` come last: in older records a later
 * correction may stand under the other names only.
 */
export const ownMapPosition = (client: MapClient | undefined): LatLng | null =>
  client ? (storedPoint(client) ?? toPoint(client.lat, client.lng)) : null;
