import { expect, test } from 'vitest';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import {
  computeManifestTariff,
  type ManifestTariff,
  type ManifestTariffInput,
} from '@/dispatch/manifests/manifestTariff';

const order = (clienteId: string, total: unknown) => ({ clienteId, total }) as Pedido;
const ORDERS = [order('C1', 120_000), order(' C1 ', '80000'), order('C2', 'sin valor')];

const URBAN: Partial<ManifiestoEntrega> = { tipoDespacho: 'URBANO', valorKm: 2000 };
const TRAVEL: Partial<ManifiestoEntrega> = {
  tipoDespacho: 'VIAJERO',
  valorKm: 350,
  pagoBase: 9000,
  tarifaKm: 70_000,
};

type Case = [
  situation: string,
  manifest: Partial<ManifiestoEntrega>,
  input: ManifestTariffInput,
  expected: Partial<ManifestTariff>,
];

test.each<Case>([
  [
    'urban: each client is one point, and the applied bonus is part of the points pay',
    { ...URBAN, bonoDispersionAplicado: 5000, pagoBase: 20_000, tarifaCantidad: 700 },
    {},
    { puntosEntrega: 2, tarifaKm: 9000, tarifaCantidad: 700, tarifaBase: 29_700 },
  ],
  [
    'the percentage falls on the declared value, halves upward',
    { ...URBAN, porcentajeRecaudo: 2.50025 },
    {},
    { totalValorDeclarado: 200_000, tarifaCantidad: 5001 },
  ],
  [
    'at the close it falls on the money collected',
    { ...URBAN, porcentajeRecaudo: 2.5 },
    { baseValorRecaudo: 168_000 },
    { totalValorDeclarado: 200_000, tarifaCantidad: 4200, tarifaBase: 8200 },
  ],
  [
    'collected money below 0 counts as none',
    { ...URBAN, porcentajeRecaudo: 2.5 },
    { baseValorRecaudo: -1 },
    { tarifaCantidad: 0 },
  ],
  [
    'travelling: kilometres in place of points, and no base pay',
    { ...TRAVEL, porcentajeRecaudo: 3, kmRuta: 204 },
    { baseValorRecaudo: 500_000 },
    { tarifaCantidad: 15_000, tarifaKm: 71_400, tarifaBase: 86_400 },
  ],
  ['a travelling run without kilometres keeps its pay', TRAVEL, {}, { tarifaBase: 70_000 }],
  [
    'an older manifest without pay terms keeps the pay that it has',
    { tarifaBase: 25_000 },
    { baseValorRecaudo: 0 },
    { tipoDespacho: '', tarifaBase: 25_000 },
  ],
  [
    'one cost given, the other comes from the manifest',
    { ...URBAN, costoAjustesNegativos: 10.005 },
    { costoMercancia: 100.456 },
    { costoMercancia: 100.46, costoAjustesNegativos: 10.01, costoMercanciaFinal: 110.47 },
  ],
])('%s', (_, manifest, input, expected) => {
  expect(computeManifestTariff(manifest, ORDERS, input)).toMatchObject(expected);
});

test('orders that name no client are a point each', () => {
  const unnamed = [order('', 1), order(' ', 1)];
  expect(computeManifestTariff(URBAN, unnamed)).toMatchObject({ puntosEntrega: 2 });
  expect(computeManifestTariff(URBAN, ORDERS)).not.toHaveProperty('costoMercancia');
});
