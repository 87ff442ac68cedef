import type { LatLng } from '@/core/rules/geometry';
import type { DirectionsAnswer, DirectionsLeg } from '@/maps/mapLibraryObjects';

export interface DirectionsOutcome {
  /** The service's word, such as "OK" or "ZERO_RESULTS". */
  status: string;
  /** Null unless a way was found. */
  directions: DirectionsAnswer | null;
}

const toPoints = (path: readonly google.maps.LatLng[] = []) => path.map((point) => point.toJSON());

const readLeg = ({ distance, duration, steps }: google.maps.DirectionsLeg): DirectionsLeg => ({
  distanceMeters: distance?.value ?? 0,
  durationSeconds: duration?.value ?? 0,
  distanceText: distance?.text ?? '',
  durationText: duration?.text ?? '',
  steps: steps.map((step) => ({
    instructions: step.instructions,
    maneuver: step.maneuver ?? '',
    distanceText: step.distance?.text ?? '',
    end: step.end_location.toJSON(),
    path: toPoints(step.path),
  })),
});

/** The way by car, with the stops between in the given order. Never rejects. */
export function requestDirections(
  origin: LatLng,
  destination: LatLng,
  between: readonly LatLng[] = [],
): Promise<DirectionsOutcome> {
  const request: google.maps.DirectionsRequest = {
    origin,
    destination,
    waypoints: between.map((location) => ({ location, stopover: true })),
    optimizeWaypoints: false,
    travelMode: google.maps.TravelMode.DRIVING,
  };
  return new Promise((resolve) => {
    new google.maps.DirectionsService()
      .route(request, (result, status) => {
        const route = status === 'OK' ? result?.routes[0] : undefined;
        const directions = route
          ? { legs: route.legs.map(readLeg), overviewPath: toPoints(route.overview_path) }
          : null;
        resolve({ status, directions });
      })
      // A refusal has reached the callback first.
      .catch(() => resolve({ status: 'UNKNOWN_ERROR', directions: null }));
  });
}
