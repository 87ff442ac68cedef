// Ways without streets: a round trip through stops, and directions from stop to stop.
import { distanceKm, type LatLng } from '@/core/rules/geometry';
import type { OutsideService } from '../contract';
import type { Directions, Leg, Measure, Step } from './map-library/answers';

/**
 * 25 km/h in meters a second, about 6.94. Dividing meters by it gives seconds, for the round trip
 * as for each leg of the directions.
 */
const METERS_A_SECOND = 25 / 3.6;
/** Roads are this much longer than the straight line. */
const DETOUR = 1.3;
/**
 * Holds for each stretch between two neighboring stops, not for their sum, and only for
 * directions; a round trip has no such limit.
 */
const FARTHEST_KM = 1500;

/** Pairs of longitude and latitude between semicolons; null when one can't be read or there is no second. */
function readPoints(text: string): LatLng[] | null {
  // "-74.1,4.6;-74.2,4.7" gives two points, the first with lat 4.6 and lng -74.1. A missing number
  // becomes NaN.
  const points = text.split(';').map((pair) => {
    const [lng = Number.NaN, lat = Number.NaN] = pair.split(',').map(Number.parseFloat);
    return { lat, lng };
  });
  // NaN fails both comparisons, so this test of the ranges also turns away whatever couldn't be
  // read.
  const areSound = points.every(({ lat, lng }) => Math.abs(lat) <= 90 && Math.abs(lng) <= 180);
  return areSound && points.length > 1 ? points : null;
}

const stretchesOf = (points: readonly LatLng[]) =>
  points.slice(1).map((to, place) => ({ from: points[place] ?? to, to }));

/** From the first point always to the nearest one left, and back. */
function roundTrip(points: readonly LatLng[]) {
  // `order` grows while the loop below walks over it: each stop that is pushed becomes the next
  // `here`, until `left` is empty.
  const [order, left] = [points.slice(0, 1), points.slice(1)];
  for (const here of order) {
    const distances = left.map((point) => distanceKm(here, point));
    // At the last stop `left` is empty: the index is -1, `splice` takes nothing out, nothing is
    // pushed and so the loop ends.
    order.push(...left.splice(distances.indexOf(Math.min(...distances)), 1));
  }
  const km = stretchesOf([...order, ...points.slice(0, 1)]).reduce(
    (sum, { from, to }) => sum + distanceKm(from, to),
    0,
  );
  // The detour counts only here; directions measure the straight lines of their steps.
  const distance = km * 1000 * DETOUR;
  // Waypoints stay in the order of the request, and each tells its place in the trip. `indexOf`
  // compares objects, not coordinates, so two stops at the same spot still get different places.
  return {
    code: 'Ok',
    trips: [{ distance, duration: distance / METERS_A_SECOND }],
    waypoints: points.map((point) => ({ waypoint_index: order.indexOf(point) })),
  };
}

/**
 * 850 becomes "850 m" and 1540 becomes "1,5 km", with a decimal comma.
 */
const asDistance = (meters: number): Measure => ({
  value: meters,
  text: meters < 1000 ? `${meters} m` : `${(meters / 1000).toFixed(1).replace('.', ',')} km`,
});

function asDuration(seconds: number): Measure {
  // Rounded to minutes before the hours are split off, so 3599 seconds read "1 h 0 min" and never
  // "60 min". Anything shorter than a minute reads "1 min".
  const minutes = Math.max(1, Math.round(seconds / 60));
  const hours = minutes < 60 ? '' : `${Math.floor(minutes / 60)} h `;
  return { value: seconds, text: `${hours}${minutes % 60} min` };
}

function step(from: LatLng, to: LatLng, instructions: string, maneuver = ''): Step[] {
  const meters = Math.round(distanceKm(from, to) * 1000);
  // A step of no length is left out by returning an empty list, which the caller spreads. Two
  // equal points thus make a leg without steps, of 0 m.
  return meters ? [{ from, to, instructions, maneuver, distance: asDistance(meters) }] : [];
}

/** First north or south, then east or west. */
function leg({ from, to }: { from: LatLng; to: LatLng }): Leg {
  // Takes the latitude of the goal and the longitude of the start, so the first step runs along a
  // meridian and the second along a parallel.
  const corner = { lat: to.lat, lng: from.lng };
  const [goesNorth, goesEast] = [to.lat > from.lat, to.lng > from.lng];
  // From north to east or from south to west is a right turn; the two mixed cases turn left.
  const [side, maneuver] =
    goesNorth === goesEast ? ['derecha', 'turn-right'] : ['izquierda', 'turn-left'];
  const turn = `Gira a la <b>${side}</b> hacia el <b>${goesEast ? 'este' : 'oeste'}</b>`;
  const steps = [
    ...step(from, corner, `Dirígete al <b>${goesNorth ? 'norte' : 'sur'}</b>`),
    ...step(corner, to, turn, maneuver),
  ];
  // Added up from the rounded steps, so that the leg's meters are exactly the sum of what its
  // steps show.
  const meters = steps.reduce((sum, { distance }) => sum + distance.value, 0);
  const duration = asDuration(Math.round(meters / METERS_A_SECOND));
  return { steps, distance: asDistance(meters), duration };
}

function directions(points: readonly LatLng[] | null): Directions {
  if (!points) return { status: 'INVALID_REQUEST', legs: [] };
  const stretches = stretchesOf(points);
  // A single stretch that is too long leaves the whole answer without legs.
  return stretches.some(({ from, to }) => distanceKm(from, to) > FARTHEST_KM)
    ? { status: 'ZERO_RESULTS', legs: [] }
    : { status: 'OK', legs: stretches.map(leg) };
}

export const outsideServices: readonly OutsideService[] = [
  {
    path: '/trip/v1/driving/*',
    answer({ url }) {
      // The points are the last part of the path, where the asterisk stands.
      const points = readPoints(url.pathname.split('/').at(-1) ?? '');
      return points
        ? { body: JSON.stringify(roundTrip(points)) }
        : { status: 400, body: JSON.stringify({ code: 'InvalidQuery' }) };
    },
  },
  {
    path: '/maps/directions',
    // Unreadable points are told of by the status inside the body here, not by an HTTP status as
    // for the trip.
    answer: ({ url }) => ({
      body: JSON.stringify(directions(readPoints(url.searchParams.get('points') ?? ''))),
    }),
  },
];
