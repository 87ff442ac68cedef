/*
 * Checks how orders become stops and how those stops become the cost of a route. The cost test
 * runs through the trip calculator and its catalogue, so new distances, fallback tariffs or a new
 * default fuel price change the expected sums.
 */
import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import { DEFAULT_START_POINT } from '@/dispatch/pay-schemes/paySchemeRecords';
import {
  buildRouteStops,
  estimateDispatchRoute,
  type FindClient,
} from '@/dispatch/pay-schemes/routeEstimate';
import { anOrder } from '@/testing/sampleRecords';

const clients: Record<string, Partial<Cliente>> = {
  C1: { codigo: 'C1', ciudad: 'Girardot', lat: 4.3, lng: -74.8 },
  doc2: { codigo: 'C2', ciudad: ' Melgar ' },
};
const findClient: FindClient = (key) => clients[key ?? ''] as Cliente | undefined;
const order = (id: string, clienteId: string, ciudad = '') => anOrder({ id, clienteId, ciudad });

// Order 2 repeats C1, so Flandes from order 1 stays; order 4 has neither client nor city and gives
// no stop.
test('each client is one stop, in the city that the order names first', () => {
  const orders = [
    order('1', 'C1', 'Flandes'),
    order('2', 'C1'),
    order('3', 'doc2'),
    order('4', 'x'),
  ];
  expect(buildRouteStops(orders, findClient)).toEqual([
    { municipio: 'Flandes', lat: 4.3, lng: -74.8, stopId: 'C1' },
    { municipio: 'Melgar', stopId: 'C2' },
  ]);
});

test('a run costs fuel and tolls; of unknown municipalities only the names are known', () => {
  const input = {
    findClient,
    vehicle: 'CARRO' as const,
    origin: DEFAULT_START_POINT,
    fuelPriceHistory: [],
    tollTariffs: {},
    tollStations: [],
    kmPerGallon: 40,
  };
  // Melgar has no position, so catalogue distances count: 75 + 17 + 92 km and 10 local km a town
  // make 204, and 204 / 40 rounds up to 6 gallons.
  expect(
    estimateDispatchRoute({ ...input, orders: [order('3', 'doc2'), order('1', 'C1')] }),
  ).toEqual({
    totalRuta: 161_666,
    cities: ['GIRARDOT', 'MELGAR'],
    kmTotal: 204,
    tarifaKm: 0,
    gastoGasolina: 97_866,
    costoPeajes: 63_800,
    ciudadPrincipal: 'GIRARDOT - MELGAR',
  });
  const unknown = ['Cali', 'Palmira', 'cali'].map((city, index) => order(`${index}`, '', city));
  expect(estimateDispatchRoute({ ...input, orders: unknown })).toMatchObject({
    totalRuta: 0,
    cities: ['CALI', 'PALMIRA'],
    ciudadPrincipal: 'CALI - PALMIRA',
  });
});
