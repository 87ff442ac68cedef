import { expect, test, vi } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import { buildRouteClients, measureTravelRoute } from '@/dispatch/new-dispatch/travelRoute';
import { readTravelPaySettings } from '@/dispatch/pay-schemes/paySettings';
import { optimizeRoute } from '@/routes/services/routeOrdering';
import { anOrder } from '@/testing/sampleRecords';

vi.mock('@/routes/services/routeOrdering', () => ({ optimizeRoute: vi.fn() }));

const client = { codigo: 'C1', ciudad: 'Ibagué', lat: '4.3', lng: -74.8 } as Cliente;
const findClient = (key?: string) => (key === 'C1' ? client : undefined);
const order = (id: string, clienteId: string, ciudad?: string) =>
  anOrder({ id, clienteId, ciudad, clienteNombre: ' Ana ' });

test('each client is visited once, in the city of the first order', () => {
  const orders = [order('1', 'C1', 'Melgar'), order('2', 'C1', 'Neiva'), order('3', 'C9')];
  expect(buildRouteClients(orders, findClient)).toEqual([
    {
      codigo: 'C1',
      nombre: 'Ana',
      nombre_negocio: 'Ana',
      ciudad: 'Melgar',
      barrio: '',
      direccion: '',
      lat: undefined,
      lng: -74.8,
    },
  ]);
});

test('without the route planner the municipalities tell how far it is', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const input = {
    orders: [order('1', 'C1', 'Melgar')],
    findClient,
    travelPay: readTravelPaySettings([]),
    fuelPrice: 16_311,
    tollTariffs: {},
    tollStations: [],
  };
  vi.mocked(optimizeRoute).mockResolvedValueOnce({
    clientes_ordenados: [{ ciudad: 'Melgar' }],
    metricas: { km_totales: 0 },
  } as never);
  const radial = await measureTravelRoute(input);
  vi.mocked(optimizeRoute).mockRejectedValueOnce(new Error('No network'));
  expect(await measureTravelRoute(input)).toEqual(radial);
  expect(radial).toMatchObject({ cities: ['MELGAR'], costoPeajes: 0 });
  expect(radial.kmTotal).toBeGreaterThan(100);
});

test.each([
  ['Pitalito', 700],
  ['NEIVA', 350],
  ['El Espinal', 80],
])(
  'a client in %s who cannot be placed is not paid as one in the base city',
  async (ciudad, least) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    vi.mocked(optimizeRoute).mockResolvedValueOnce({
      clientes_ordenados: [{ ciudad, gps_source: 'Ibagué (sin datos)' }],
      metricas: { km_totales: 2.6 },
    } as never);
    const { kmTotal } = await measureTravelRoute({
      orders: [order('1', 'C9', ciudad)],
      findClient,
      travelPay: readTravelPaySettings([]),
      fuelPrice: 16_311,
      tollTariffs: {},
      tollStations: [],
    });
    expect(kmTotal).toBeGreaterThan(least);
  },
);
