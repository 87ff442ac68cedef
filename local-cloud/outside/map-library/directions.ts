/*
 * Turns a route request into one call of the directions service and gives the answer in the form
 * of the map library. The stops travel as one string, and the legs that come back get map points
 * and a joined path. The callback receives null instead of a result for any status but OK.
 */
import type { LatLng } from '@/core/rules/geometry';
import type { Directions, Leg } from './answers';
import { toMapPoint } from './events';
import { askService } from './scriptAddress';

interface Request {
  origin: LatLng;
  destination: LatLng;
  waypoints: { location: LatLng }[];
}

function toResult(found: readonly Leg[]) {
  const legs = found.map((leg) => ({
    ...leg,
    steps: leg.steps.map(({ from, to, ...step }) => ({
      ...step,
      end_location: toMapPoint(to),
      path: [from, to].map(toMapPoint),
    })),
  }));
  const overview_path = legs.flatMap(({ steps }) => steps.flatMap(({ path }) => path));
  return { routes: [{ legs, overview_path }] };
}

export class DirectionsService {
  async route(
    { origin, destination, waypoints }: Request,
    answer: (result: ReturnType<typeof toResult> | null, status: string) => void,
  ): Promise<void> {
    // Longitude goes first: latitude 4.43 and longitude -75.24 become '-75.24,4.43'.
    const points = [origin, ...waypoints.map(({ location }) => location), destination]
      .map(({ lat, lng }) => `${lng},${lat}`)
      .join(';');
    // A failed request becomes a status of its own, so the callback still hears of it.
    const { status, legs } = await askService<Directions>('directions', { points }).catch(() => ({
      status: 'UNKNOWN_ERROR',
      legs: [],
    }));
    answer(status === 'OK' ? toResult(legs) : null, status);
  }
}
