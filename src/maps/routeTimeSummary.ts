/** Display texts. */
export interface RouteTimeSummary {
  travelTime: string;
  serviceTime: string;
  totalTime: string;
  distance: string;
}

export const SERVICE_MINUTES = 15;

/**
 * Drops the seconds left over: 3,725 s are 62 whole minutes and read "1h 2min", while 59 s read
 * "0min".
 */
function asTime(seconds: number): string {
  const minutes = Math.floor(seconds / 60);
  return minutes < 60 ? `${minutes}min` : `${Math.floor(minutes / 60)}h ${minutes % 60}min`;
}

/** Adds the service time of each routed stop. */
export function summarizeRouteLegs(
  legs: readonly { durationSeconds: number; distanceMeters: number }[],
  routedStops: number,
): RouteTimeSummary {
  // Without legs both sums stay 0, which reads "0min" and "0.0 km".
  const travel = legs.reduce((sum, leg) => sum + leg.durationSeconds, 0);
  const meters = legs.reduce((sum, leg) => sum + leg.distanceMeters, 0);
  // In seconds, like the legs: three stops give 3 * 15 * 60 = 2,700, shown as "45min".
  const service = routedStops * SERVICE_MINUTES * 60;
  return {
    travelTime: asTime(travel),
    serviceTime: asTime(service),
    totalTime: asTime(travel + service),
    distance: `${(meters / 1000).toFixed(1)} km`,
  };
}
