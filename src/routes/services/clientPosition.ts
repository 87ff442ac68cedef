import { buildSettings } from '@/core/cloud/buildSettings';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { LatLng } from '@/core/rules/geometry';

export interface ClientPosition extends LatLng {
  /** Where the position comes from; stored as `gps_source` of a route entry. */
  source: string;
  /** 'HIGH': the client's own coordinates; 'MEDIUM': found by address; 'LOW': the centre of its town. */
  confidence: 'HIGH' | 'MEDIUM' | 'LOW';
}

export interface PositionedClient {
  lat?: unknown;
  lng?: unknown;
  barrio?: string;
  direccion?: string;
  ciudad?: string;
}

/** Keys are compared exactly. */
export const CITY_CENTROIDS: Readonly<
  Record<'Ibague' | 'Espinal' | 'Neiva' | 'Melgar' | 'Honda' | 'Girardot', LatLng>
> = {
  Ibague: { lat: 4.4447, lng: -75.2424 },
  Espinal: { lat: 4.1492, lng: -75.2809 },
  Neiva: { lat: 2.9345, lng: -75.2809 },
  Melgar: { lat: 4.2069, lng: -74.6403 },
  Honda: { lat: 5.2089, lng: -74.7359 },
  Girardot: { lat: 4.3017, lng: -74.8025 },
};

const isKnownCity = (city: string): city is keyof typeof CITY_CENTROIDS =>
  Object.hasOwn(CITY_CENTROIDS, city);

interface GeocoderAnswer {
  results?: { geometry?: Partial<LatLng> }[];
}

/** Milliseconds. Everybody who asks for the same place waits for the one request. */
const ANSWER_TIMEOUT = 8000;

async function askGeocoder(query: string): Promise<LatLng | null> {
  const key = buildSettings.openCageApiKey;
  if (!key) return null;
  const parameters = new URLSearchParams({ q: query, key, language: 'es', countrycode: 'co' });
  try {
    const response = await fetch(`${buildSettings.openCageUrl}?${parameters}`, {
      signal: AbortSignal.timeout(ANSWER_TIMEOUT),
    });
    if (!response.ok) return null;
    const { results } = (await response.json()) as GeocoderAnswer;
    const { lat, lng } = results?.[0]?.geometry ?? {};
    return Number.isFinite(lat) && Number.isFinite(lng) ? ({ lat, lng } as LatLng) : null;
  } catch {
    // The address isn't found for now; the caller has a coarser position.
    return null;
  }
}

const answers = new Map<string, Promise<LatLng | null>>();

/** Never rejects; good answers are remembered for the life of the page. */
async function geocodeAddress(query: string): Promise<LatLng | null> {
  const answer = answers.get(query) ?? askGeocoder(query);
  answers.set(query, answer);
  const position = await answer;
  if (!position) answers.delete(query);
  return position;
}

/** Source of a position that only stands in for one: nothing says where the client is. */
export const UNKNOWN_POSITION = 'Ibagué (sin datos)';

/** Never rejects. */
export async function resolveClientPosition(client: PositionedClient): Promise<ClientPosition> {
  const lat = toFiniteNumber(client.lat);
  const lng = toFiniteNumber(client.lng);
  if (lat && lng && Math.abs(lat) <= 90 && Math.abs(lng) <= 180) {
    return { lat, lng, source: 'GPS_ORIGINAL', confidence: 'HIGH' };
  }

  const { barrio, direccion, ciudad = '' } = client;
  const places = [
    { place: barrio, source: `Barrio: ${barrio}` },
    { place: direccion, source: 'Dirección' },
  ];
  for (const { place, source } of places) {
    if (!place || !ciudad) continue;
    const found = await geocodeAddress(`${place}, ${ciudad}, Tolima, Colombia`);
    if (found) return { ...found, source, confidence: 'MEDIUM' };
  }
  return isKnownCity(ciudad)
    ? { ...CITY_CENTROIDS[ciudad], source: `Centro ${ciudad}`, confidence: 'LOW' }
    : { ...CITY_CENTROIDS.Ibague, source: UNKNOWN_POSITION, confidence: 'LOW' };
}
