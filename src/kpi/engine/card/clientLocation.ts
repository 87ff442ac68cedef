/*
 * Builds the client that a card shows, first from the metric's JSON text and then, through a
 * second function, with the fields of the client's stored document laid over it. Both steps choose
 * each field as the first usable candidate, so the order of the arguments is the order of
 * precedence. Absent coordinates end as 0, which the location check at the end relies on.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import { firstFilledText } from '@/core/text/trimmedText';
import type { ClientProfile } from '@/kpi/engine/metrics/clients/clientProfile';
import { parseMapLinkCoords } from '@/maps/clientMapPosition';

/** What the card shows of a client. The map reads the second pair of coordinates; 0 is "unknown". */
export interface ClientLocation extends ClientProfile {
  gps_lat: number;
  gps_lon: number;
}

export type ClientFields = Readonly<Record<string, unknown>>;

export const NO_CODE = 'S/C';

/**
 * typeof null is "object" as well, so null, lists and nested records are all dropped before the
 * texts are compared.
 */
const firstText = (...values: unknown[]) =>
  firstFilledText(...values.filter((value) => typeof value !== 'object'));

/**
 * find(Boolean) passes over both NaN and 0, so unreadable text and an "unknown" 0 each give way to
 * the next candidate.
 */
const firstCoordinate = (...values: unknown[]) =>
  values.map((value) => Number.parseFloat(String(value))).find(Boolean) ?? 0;

function readFields(value: unknown): ClientFields | null {
  try {
    // Plain text makes JSON.parse throw, while a bare number parses well and is refused by the
    // record check; both end as null.
    const fields: unknown = JSON.parse(String(value));
    return isRecord(fields) ? fields : null;
  } catch {
    return null;
  }
}

/** From the metric's JSON text; anything else is a client called "N/A". */
export function readClientLocation(value: unknown): ClientLocation {
  const fields = readFields(value) ?? { nombre: 'N/A' };
  return {
    nombre: firstText(fields.nombre),
    contacto: firstText(fields.contacto),
    codigo: firstText(fields.codigo),
    telefono: firstText(fields.telefono),
    direccion: firstText(fields.direccion),
    barrio: firstText(fields.barrio),
    ciudad: firstText(fields.ciudad),
    gps_url: firstText(fields.gps_url),
    lat: firstCoordinate(fields.lat),
    lng: firstCoordinate(fields.lng),
    gps_lat: firstCoordinate(fields.gps_lat, fields.lat),
    gps_lon: firstCoordinate(fields.gps_lon, fields.lng),
  };
}

function completeNames(held: ClientLocation, stored: ClientFields) {
  const business = firstText(stored.nombre_negocio, stored.razon_social, stored.nombre_empresa);
  const person = firstText(stored.nombre, stored.nombres, stored.contacto, stored.contact_name);
  // Without a business name the person becomes the client's name, and the contact is emptied so
  // that it isn't shown twice. With neither, the empty object leaves the held names in place.
  if (!business) return person ? { nombre: person, contacto: '' } : {};
  return { nombre: business, contacto: person && person !== business ? person : held.contacto };
}

/** Lays what the client's document knows over the metric's record. */
export function completeClientLocation(held: ClientLocation, stored: ClientFields): ClientLocation {
  const link = parseMapLinkCoords(firstText(stored.gps_url));
  const lat = firstCoordinate(stored.gps_lat, stored.lat);
  const lng = firstCoordinate(stored.gps_lon, stored.lng);
  // Later spreads win, so the held record must come first. The link's point leads for lat and lng,
  // the document's own coordinates lead for the gps pair.
  return {
    ...held,
    ...completeNames(held, stored),
    telefono: firstText(stored.celular, stored.telefono, held.telefono),
    direccion: firstText(stored.direccion, held.direccion),
    barrio: firstText(stored.barrio, stored.sector, stored.urbanizacion, held.barrio),
    ciudad: firstText(stored.ciudad, held.ciudad),
    gps_url: firstText(stored.gps_url, held.gps_url),
    lat: firstCoordinate(link?.lat, lat, held.lat),
    lng: firstCoordinate(link?.lng, lng, held.lng),
    gps_lat: firstCoordinate(lat, link?.lat, held.gps_lat),
    gps_lon: firstCoordinate(lng, link?.lng, held.gps_lon),
  };
}

export function hasLocation(client: ClientLocation): boolean {
  return Boolean(client.gps_lat && client.gps_lon) || client.gps_url.length > 5;
}
