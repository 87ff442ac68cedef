import { buildClientMapLink } from '@/clients/record/clientMapLink';
import { buildSettings } from '@/core/cloud/buildSettings';

export interface GeocodedPoint {
  lat: number;
  lng: number;
  /** Map link of the point. */
  link: string;
}

interface GeocoderAnswer {
  status?: string;
  results?: { geometry?: { location_type?: string; location?: { lat?: number; lng?: number } } }[];
}

/** Points on the street itself; others are centres of an area. */
const EXACT_TYPES = new Set(['ROOFTOP', 'RANGE_INTERPOLATED']);

const SHORTEST_ADDRESS = 5;

/**
 * The exact point of an address, or null; never rejects. What comes after `timeLimit` milliseconds counts as no answer.
 */
export async function geocodeClientAddress(
  address: string | undefined,
  neighbourhood: string | undefined,
  city: string | undefined,
  timeLimit: number,
): Promise<GeocodedPoint | null> {
  const { geocodingUrl, googleMapsApiKey } = buildSettings;
  if (!geocodingUrl || !address || address.length < SHORTEST_ADDRESS) return null;
  const place = [address, neighbourhood ?? '', city ?? '', 'Tolima', 'Colombia'].join(', ');
  const question = `address=${encodeURIComponent(place)}&key=${encodeURIComponent(googleMapsApiKey)}`;
  try {
    const response = await fetch(`${geocodingUrl}?${question}`, {
      signal: AbortSignal.timeout(timeLimit),
    });
    const { status, results } = (await response.json()) as GeocoderAnswer;
    const { location_type = '', location } = results?.[0]?.geometry ?? {};
    const { lat, lng } = location ?? {};
    if (status !== 'OK' || !EXACT_TYPES.has(location_type)) return null;
    if (typeof lat !== 'number' || typeof lng !== 'number') return null;
    return { lat, lng, link: buildClientMapLink(lat, lng) };
  } catch {
    // The client is saved without the point.
    return null;
  }
}
