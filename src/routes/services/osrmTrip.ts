import { buildSettings } from '@/core/cloud/buildSettings';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { LatLng } from '@/core/rules/geometry';

export interface RoadTrip<C extends LatLng> {
  ordered: C[];
  km: number;
  minutes: number;
}

/** A trip through stops that are known by their place in the request. */
interface TripPlan {
  order: number[];
  km: number;
  minutes: number;
}

interface TripAnswer {
  code?: string;
  /** Metres and seconds. */
  trips?: { distance?: number; duration?: number }[];
  /** In the order of the request, the start first. */
  waypoints?: { waypoint_index?: number }[];
}

/** Milliseconds. */
const ANSWER_TIMEOUT = 12_000;
const KEEP_PLAN = 600_000;
const KEEP_FAILURE = 60_000;

const memo = new Map<string, { expires: number; plan: TripPlan | null }>();

function readPlan({ code, trips, waypoints }: TripAnswer): TripPlan | null {
  const trip = trips?.[0];
  if (code !== 'Ok' || !trip || !Array.isArray(waypoints)) return null;
  const order = waypoints
    .slice(1)
    .map(({ waypoint_index = Number.MAX_SAFE_INTEGER }, stop) => ({ stop, waypoint_index }))
    .sort((one, other) => one.waypoint_index - other.waypoint_index)
    .map(({ stop }) => stop);
  const km = toFiniteNumber(trip.distance) / 1000;
  return km > 0 && order.length ? { order, km, minutes: toFiniteNumber(trip.duration) / 60 } : null;
}

async function askTripServer(coordinates: readonly string[]): Promise<TripPlan | null> {
  const server = buildSettings.osrmServerUrl.replace(/\/+$/, '');
  if (!server) return null;
  const path = `/trip/v1/driving/${coordinates.join(';')}`;
  const wishes = 'source=first&roundtrip=true&steps=false&overview=false';
  try {
    const response = await fetch(`${server}${path}?${wishes}`, {
      signal: AbortSignal.timeout(ANSWER_TIMEOUT),
    });
    return response.ok ? readPlan((await response.json()) as TripAnswer) : null;
  } catch {
    // No answer or none that can be read: the caller orders the stops itself.
    return null;
  }
}

/**
 * Round trip by road from the trip server. Never rejects: null when it gives no answer within 12 seconds. The same
 * stops in the same order are answered from memory for ten minutes, a failure for one.
 */
export async function fetchOsrmTrip<C extends LatLng>(
  start: LatLng,
  clients: readonly C[],
): Promise<RoadTrip<C> | null> {
  if (!clients.length) return { ordered: [], km: 0, minutes: 0 };
  const coordinates = [start, ...clients].map(({ lat, lng }) => `${lng},${lat}`);
  const key = coordinates.join('|');
  let known = memo.get(key);
  if (!known || known.expires <= Date.now()) {
    const plan = await askTripServer(coordinates);
    known = { expires: Date.now() + (plan ? KEEP_PLAN : KEEP_FAILURE), plan };
    memo.set(key, known);
  }
  if (!known.plan) return null;
  const { order, km, minutes } = known.plan;
  // The plan names places: other clients may stand at the same coordinates.
  return { ordered: order.flatMap((stop) => clients[stop] ?? []), km, minutes };
}
