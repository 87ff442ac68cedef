import { buildSettings } from '@/core/cloud/buildSettings';
import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';

/** Any point that is known for the client's address, however coarse. Never rejects. */
export async function geocodeForZone({ direccion, ciudad }: Cliente): Promise<LatLng | null> {
  const { geocodingUrl, googleMapsApiKey: key } = buildSettings;
  if (!geocodingUrl || !key || !(direccion || ciudad)) return null;
  const address = `${direccion ?? ''}, ${ciudad || 'Ibagué'}, Tolima, Colombia`;
  try {
    const answer = await fetch(`${geocodingUrl}?${new URLSearchParams({ address, key })}`, {
      signal: AbortSignal.timeout(8000),
    });
    const { status, results } = await answer.json();
    const { lat, lng } = results[0].geometry.location;
    return status === 'OK' && Number.isFinite(lat) && Number.isFinite(lng) ? { lat, lng } : null;
  } catch {
    // The client joins the zone without a point.
    return null;
  }
}
