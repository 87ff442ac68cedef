/*
 * Runs route ordering against a stubbed `fetch` that plays both the trip server and the geocoder.
 * Tests set `trip` and `places` to choose the answers and read `requests` to see what was asked;
 * all three are reset before each test. The clock is faked as well, so a test can step past the
 * time for which an answer is kept.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { clusterClients } from '@/routes/services/nearestNeighbourOrder';
import { optimizeRoute } from '@/routes/services/routeOrdering';

vi.mock('@/core/cloud/buildSettings', () => ({
  buildSettings: {
    openCageApiKey: 'llave',
    openCageUrl: 'https://lugares.test/geocode/v1/json',
    osrmServerUrl: 'https://viajes.test/',
  },
}));

const TRIPS = 'https://viajes.test/trip/v1/driving/';
const requests: URL[] = [];
/** What the trip server and the geocoder answer; null when they can't be reached. */
let trip: object | null = null;
let places: Record<string, object> = {};

beforeEach(() => {
  // Only `Date` is faked, so promises and real timers still run while a test moves the clock.
  vi.useFakeTimers({ toFake: ['Date'] });
  requests.length = 0;
  trip = null;
  places = {};
  vi.stubGlobal('fetch', async (address: string) => {
    const url = new URL(address);
    // Logged before the answer is chosen, so that a failed call counts as well.
    requests.push(url);
    if (!address.startsWith(TRIPS)) {
      // A place is found by its exact query text; other queries get an empty result list.
      const geometry = places[url.searchParams.get('q') ?? ''];
      return Response.json({ results: geometry ? [{ geometry }] : [] });
    }
    // `fetch` rejects with a TypeError when the network fails, whereas an HTTP error would
    // resolve.
    if (!trip) throw new TypeError('Failed to fetch');
    return Response.json(trip);
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const at = (nombre: string, lat: unknown, lng: unknown) => ({ nombre, lat, lng });
const order = (clients: object[], start = 4) => optimizeRoute(clients, start, -75, 'Norte');
const namesOf = ({ clientes_ordenados }: { clientes_ordenados: object[] }) =>
  clientes_ordenados.map((client) => (client as { nombre: string }).nombre);

test('the trip server decides the order, and is asked once for the same stops', async () => {
  // Waypoints follow the order of the request: the start, a, b, c. With c at 1 and b at 2, a has
  // no index and goes last. 42,345.6 m give 42.35 km; 95.5 driving minutes plus 3 visits of 15
  // give 140.5, rounded to 141.
  trip = {
    code: 'Ok',
    trips: [{ distance: 42_345.6, duration: 95.5 * 60 }],
    waypoints: [{ waypoint_index: 0 }, {}, { waypoint_index: 2 }, { waypoint_index: 1 }],
  };
  const draft = await order([at('a', 4.1, -75.1), at('b', '4.2', '-75.2'), at('c', 4.3, -75.3)]);
  expect(namesOf(draft)).toEqual(['c', 'b', 'a']);
  expect(draft).toMatchObject({
    nombre_ruta: 'Norte',
    metricas: {
      km_totales: 42.35,
      tiempo_estimado_minutos: 141,
      total_clientes: 3,
      clientes_gps_original: 3,
      clientes_aproximados: 0,
    },
    advertencias: [],
  });
  expect(draft.clientes_ordenados[1]).toEqual({
    ...at('b', 4.2, -75.2),
    gps_source: 'GPS_ORIGINAL',
  });
  expect(requests.map(String)).toEqual([
    `${TRIPS}-75,4;-75.1,4.1;-75.2,4.2;-75.3,4.3?source=first&roundtrip=true&steps=false&overview=false`,
  ]);

  // Others who stand at the same places get the same order, not the first clients.
  const others = [at('x', 4.1, -75.1), at('y', 4.2, -75.2), at('z', 4.3, -75.3)];
  expect(namesOf(await order(others))).toEqual(['z', 'y', 'x']);
  expect(requests).toHaveLength(1);
  // After ten minutes the kept order has expired, so the same stops cost a second request.
  vi.advanceTimersByTime(600_000);
  await order(others);
  expect(requests).toHaveLength(2);
});

test('without an answer the device orders the stops, and asks again after a minute', async () => {
  const clients = [at('far', 4.5, -75), at('near', 4.1, -75), at('middle', 4.2, -75)];
  const draft = await order(clients);
  expect(namesOf(draft)).toEqual(['near', 'middle', 'far']);
  const { km_totales, tiempo_estimado_minutos } = draft.metricas;
  // From latitude 4 to 4.5 and back is one degree, about 111.19 km. At 20 km/h each kilometre
  // takes 3 minutes, and three visits add 45.
  expect(km_totales).toBeCloseTo(111.19, 1);
  expect(tiempo_estimado_minutos).toBe(Math.round(km_totales * 3 + 45));
  await order(clients);
  expect(requests).toHaveLength(1);
  vi.advanceTimersByTime(60_000);
  // An 'Ok' without waypoint indexes gives no usable order, so the device's order stands although
  // the server answered.
  trip = { code: 'Ok', trips: [{ distance: 0 }], waypoints: [{}, {}, {}, {}] };
  expect(namesOf(await order(clients))).toEqual(['near', 'middle', 'far']);
  expect(requests).toHaveLength(2);
});

test('clients without coordinates are placed by neighbourhood, address or town', async () => {
  places = {
    'Centro, Ibagué, Tolima, Colombia': { lat: 4.44, lng: -75.23 },
    'Calle 1, Melgar, Tolima, Colombia': { lat: 4.2, lng: -74.6 },
  };
  // Latitude 0 counts as missing, so a is placed by its barrio. The geocoder doesn't find b's
  // barrio, so its address is tried next.
  const draft = await order([
    { nombre: 'a', lat: 0, lng: -75, barrio: 'Centro', ciudad: 'Ibagué' },
    { nombre: 'b', barrio: 'La Paz', direccion: 'Calle 1', ciudad: 'Melgar' },
    { nombre: 'c', ciudad: 'Neiva' },
    { nombre: 'd', ciudad: 'NEIVA' },
  ]);
  const sources = draft.clientes_ordenados.map(({ gps_source }) => gps_source);
  expect(sources.sort()).toEqual([
    'Barrio: Centro',
    'Centro Neiva',
    'Dirección',
    'Ibagué (sin datos)',
  ]);
  expect(draft.metricas).toMatchObject({ clientes_geocodificados: 2, clientes_aproximados: 2 });
  // The total is put in front once all clients are placed; geocoded clients get no warning.
  expect(draft.advertencias).toEqual([
    '⚠️ 2 cliente(s) con ubicación aproximada',
    '⚠️ c: Ubicación aproximada (Centro Neiva)',
    '⚠️ d: Ubicación aproximada (Ibagué (sin datos))',
  ]);
});

test('no clients, no requests', async () => {
  expect(await order([])).toMatchObject({
    clientes_ordenados: [],
    metricas: { km_totales: 0, tiempo_estimado_minutos: 0 },
    google_maps_url: '',
    advertencias: [],
  });
  expect(requests).toEqual([]);
});

test('clients of two towns fall into two groups', () => {
  const north = Array.from({ length: 5 }, (_, index) => ({ lat: 5 + index / 100, lng: -75 }));
  const south = Array.from({ length: 6 }, (_, index) => ({ lat: 3 + index / 100, lng: -75 }));
  const groups = clusterClients([...north, ...south], 2).map(({ clients }) => clients);
  expect(groups).toEqual([north, south]);
  // The number of groups stops at the number of clients.
  expect(clusterClients(north.slice(0, 2), 3)).toHaveLength(2);
});
