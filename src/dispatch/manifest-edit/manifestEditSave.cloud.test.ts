import { setLogLevel, updateDoc } from 'firebase/firestore';
import { beforeEach, expect, test, vi } from 'vitest';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Producto } from '@/core/records/producto';
import {
  type ManifestEditContext,
  saveManifestEdit,
} from '@/dispatch/manifest-edit/manifestEditSave';
import { orderDocument } from '@/dispatch/manifests/manifestDocuments';
import { eliminarManifiesto } from '@/dispatch/manifests/manifestServices';
import { singleKmRule, singlePercentRule } from '@/dispatch/pay-schemes/payRules';
import {
  readTravelPaySettings,
  readUrbanPaySettings,
  type UrbanPaySettings,
} from '@/dispatch/pay-schemes/paySettings';
import { EMPTY_ROUTE_ESTIMATE } from '@/dispatch/pay-schemes/routeEstimate';
import { anOrder } from '@/testing/sampleRecords';
import {
  type Content,
  layOut,
  removeDocuments,
  signInWith,
  stored,
} from '../../../local-cloud/testing/testProject';

// The refusals that the tests provoke need no second report.
setLogLevel('silent');

const MANIFEST = 'manifiestos_entrega/run-000001';
const PAY = 'gastos_generales/manifiesto_run-000001_PAGO_ENTREGADOR';

const order = (clienteId: string, total: number, more: Content = {}): Content => ({
  clienteId,
  estado: 'EN RUTA',
  manifiestoId: 'run-000001',
  entregadorAsignadoId: 'jorge',
  total,
  items: [{ sku: 'ARROZ', qty: 2, precio: total / 2 }],
  ...more,
});
const free = { estado: 'FACTURADO', manifiestoId: null, entregadorAsignadoId: null };

const run: Content = {
  entregadorId: 'jorge',
  estado: 'ASIGNADO',
  tipoDespacho: 'URBANO',
  pagoBase: 20_000,
  porcentajeRecaudo: 2.5,
  valorKm: 1500,
  bonoDispersionAplicado: 5000,
  pedidosIds: ['A', 'B', 'C'],
  totalValorOriginal: 350_500,
  gastosPagados: false,
};

const context: ManifestEditContext = {
  catalogo: [{ sku: 'ARROZ', costo: 6000 }] as Producto[],
  ensurePayRead: vi.fn<ManifestEditContext['ensurePayRead']>(),
  openedOrders: new Map([['C', anOrder({ id: 'C', estado: 'EN RUTA' })]]),
  findClient: () => undefined,
  measureRun: vi.fn<ManifestEditContext['measureRun']>(),
};
/** As the screen remembers it. */
const shown = { id: 'run-000001', ...run } as unknown as ManifiestoEntrega;

const updateStored = async (path: string, fields: Content) =>
  layOut({ [path]: { ...(await stored(path)), ...fields } });

beforeEach(async () => {
  await signInWith(['entregas:asignar']);
  await layOut({
    [MANIFEST]: run,
    'pedidos/A': order('C1', 120_000),
    'pedidos/B': order('C1', 80_000, { costoAjustesNegativos: 500 }),
    'pedidos/C': order('C2', 150_500),
    'pedidos/D': order('C3', 99_500, free),
  });
});

test('pay, costs and links follow the new orders', async () => {
  expect(await saveManifestEdit(shown, ['A', 'B', 'D', 'D'], context)).toBe('saved');
  expect(await stored(MANIFEST)).toMatchObject({
    pedidosIds: ['A', 'B', 'D'],
    totalPedidosRuta: 3,
    totalValorDeclarado: 299_500,
    totalValorOriginal: 350_500,
    tarifaCantidad: 7488,
    puntosEntrega: 2,
    tarifaBase: 35_488,
    costoMercancia: 35_500,
    costoMercanciaFinal: 36_000,
  });
  expect(await stored('pedidos/C')).toMatchObject(free);
  expect(await stored('pedidos/D')).toMatchObject({
    estado: 'EN RUTA',
    manifiestoId: 'run-000001',
    entregadorAsignadoId: 'jorge',
  });
  expect(await stored('pedidos/B')).toMatchObject({
    costoMercanciaSnapshot: 11_500,
    costoMercanciaFinal: 12_000,
  });
});

test('what travels elsewhere or was deleted is left alone', async () => {
  const elsewhere = { estado: 'ENTREGADO', manifiestoId: 'later', costoMercanciaSnapshot: 1 };
  await layOut({ 'pedidos/C': order('C2', 150_500, elsewhere) });
  await removeDocuments('pedidos/B');
  expect(await saveManifestEdit(shown, ['A', 'B', 'C', 'D'], context)).toBe('saved');
  expect(await stored('pedidos/C')).toMatchObject(elsewhere);
  expect(await stored('pedidos/B')).toBeUndefined();
  expect(await stored(MANIFEST)).toMatchObject({ totalPedidosRuta: 2 });

  const reopened = { ...shown, pedidosIds: ['A', 'B', 'C', 'D'] };
  expect(await saveManifestEdit(reopened, ['A', 'B'], context)).toBe('saved');
  expect(await stored('pedidos/C')).toMatchObject(elsewhere);
  expect(await stored('pedidos/D')).toMatchObject(free);
});

test.each<[situation: string, id: string, fields: Content, ids: string[]]>([
  ['an order to remove was voided on its way', 'B', { estado: 'ANULADO' }, ['A', 'C']],
  [
    'goods of an order to remove came back from its delivery',
    'B',
    {
      estado: 'ENTREGADO',
      novedadGestionada: true,
      registroEntrega: { estadoFinal: 'ENTREGADO_PARCIAL', manifiestoId: 'run-000001' },
    },
    ['A', 'C'],
  ],
  [
    'an order to add has just gone out with somebody else',
    'D',
    { estado: 'EN RUTA', manifiestoId: 'other' },
    ['A', 'B', 'C', 'D'],
  ],
])('%s: nothing is stored', async (_, id, fields, ids) => {
  await layOut({ [`pedidos/${id}`]: order('C1', 80_000, fields) });
  expect(await saveManifestEdit(shown, ids, context)).toEqual({
    warning: expect.stringContaining('requiere ajuste de inventario'),
  });
  expect(await stored(MANIFEST)).toEqual(run);
});

test('an order that the office has voided is taken off, and stays void', async () => {
  const voided = { ...free, estado: 'ANULADO' };
  await updateStored('pedidos/B', voided);
  expect(await saveManifestEdit(shown, ['A', 'C'], context)).toBe('saved');
  expect(await stored('pedidos/B')).toMatchObject(voided);
  expect(await stored(MANIFEST)).toMatchObject({ pedidosIds: ['A', 'C'], totalPedidosRuta: 2 });
});

test('an order that the office took back stays off the run until somebody puts it on again', async () => {
  await layOut({ 'pedidos/C': order('C2', 150_500, free) });
  const takenBack = anOrder({ id: 'C', estado: 'FACTURADO' });
  const reopened = { ...context, openedOrders: new Map([['C', takenBack]]) };
  expect(await saveManifestEdit(shown, ['A', 'B'], reopened)).toBe('saved');
  expect(await stored('pedidos/C')).toMatchObject(free);
  const { pedidosIds, puntosEntrega } = (await stored(MANIFEST)) ?? {};
  expect({ pedidosIds, puntosEntrega }).toEqual({ pedidosIds: ['A', 'B', 'C'], puntosEntrega: 1 });
  expect(await saveManifestEdit(shown, ['A', 'B', 'C'], reopened)).toBe('saved');
  expect(await stored('pedidos/C')).toMatchObject({ estado: 'EN RUTA', manifiestoId: shown.id });
  expect(await stored(MANIFEST)).toMatchObject({ pedidosIds, puntosEntrega: 2 });
});

test('an order that was delivered while it was taken off keeps its money on the run', async () => {
  await layOut({ 'pedidos/C': order('C2', 150_500, { estado: 'ENTREGADO', facturaNum: 'FV-2' }) });
  expect(await saveManifestEdit(shown, ['A', 'B'], context)).toEqual({
    warning: expect.stringContaining('ya gestionó el pedido FV-2'),
  });
  expect(await stored(MANIFEST)).toEqual(run);
  const reopened = { ...context, openedOrders: new Map() };
  const registroEntrega = { manifiestoId: 'run-000001', recaudo: { monto: 150_500 } };
  const voided = { ...free, estado: 'ANULADO' };
  for (const change of [voided, { estado: 'ENTREGADO', manifiestoId: 'run-000001' }]) {
    await updateStored('pedidos/C', { ...change, registroEntrega });
    expect(await saveManifestEdit(shown, ['A', 'B'], reopened)).toEqual({
      warning: expect.stringContaining('ya se entregó y se cobró'),
    });
    expect(await stored(MANIFEST)).toEqual(run);
  }
  await updateStored('pedidos/C', { registroEntrega: { ...registroEntrega, recaudo: {} } });
  expect(await saveManifestEdit(shown, ['A', 'B'], reopened)).toBe('saved');
  expect(await stored('pedidos/C')).toMatchObject(free);
});

test('what was delivered keeps the cost with which it went out', async () => {
  const delivered = {
    estado: 'ENTREGADO',
    costoMercanciaSnapshot: 9000,
    costoMercanciaFinal: 9500,
  };
  await updateStored('pedidos/A', delivered);
  expect(await saveManifestEdit(shown, ['A', 'B'], context)).toBe('saved');
  expect(await stored('pedidos/A')).toMatchObject(delivered);
  expect(await stored('pedidos/B')).toMatchObject({ costoMercanciaSnapshot: 11_500 });
});

test('what a colleague added and took off meanwhile stays so', async () => {
  await saveManifestEdit(shown, ['A', 'B', 'D'], context);
  expect(await saveManifestEdit(shown, ['A', 'C'], context)).toBe('saved');
  expect(await stored(MANIFEST)).toMatchObject({ pedidosIds: ['A', 'D'], totalPedidosRuta: 2 });
  expect(await stored('pedidos/D')).toMatchObject({ estado: 'EN RUTA' });
  expect(await stored('pedidos/C')).toMatchObject(free);
});

test('a manifest without pay terms keeps its pay', async () => {
  const old = { estado: 'ASIGNADO' as const, pedidosIds: ['A', 'B'], tarifaBase: 45_000 };
  await layOut({ [MANIFEST]: old });
  const opened = { id: shown.id, ...old } as ManifiestoEntrega;
  expect(await saveManifestEdit(opened, ['A', 'B'], context)).toBe('saved');
  expect(await stored(MANIFEST)).toMatchObject({ tarifaBase: 45_000 });
});

test('a manifest keeps at least one order', async () => {
  expect(await saveManifestEdit(shown, [], context)).toEqual({
    warning: 'Debe dejar al menos un pedido en el manifiesto',
  });
});

test('a closed run is paid by the money collected, in the books too; what it got meanwhile would go nowhere', async () => {
  await layOut({
    [MANIFEST]: { ...run, estado: 'FINALIZADO', gastosPagados: true, recaudoTotal: 168_000 },
    [PAY]: { manifiestoId: 'run-000001', cuentaContable: 'Pago Entregador', monto: 1 },
    'gastos_generales/manifiesto_run-000001_PEAJES': { manifiestoId: 'run-000001', monto: 2 },
  });
  expect(await saveManifestEdit(shown, ['A', 'B', 'D'], context)).toEqual({
    warning: expect.stringContaining('cerró esta ruta mientras la editabas'),
  });
  expect(await stored('pedidos/D')).toMatchObject(free);
  expect(await saveManifestEdit(shown, ['A', 'B'], context)).toBe('saved');
  expect(await stored(PAY)).toMatchObject({ monto: 30_700 });

  const openedClosed = { ...shown, pedidosIds: ['A', 'B'], gastosPagados: true };
  expect(await saveManifestEdit(openedClosed, ['A', 'B', 'D'], context)).toBe('saved');
  expect(await stored(MANIFEST)).toMatchObject({ tarifaCantidad: 4200, tarifaBase: 32_200 });
  expect(await stored(PAY)).toMatchObject({
    monto: 32_200,
    observacion: expect.stringMatching(/^Manifiesto #000001 \| Base: /),
  });
  expect(await stored('gastos_generales/manifiesto_run-000001_PEAJES')).toMatchObject({ monto: 2 });
});

test('rates that the dispatch has not frozen come from the scheme, and without it nothing is stored', async () => {
  const travelling = {
    ...run,
    tipoDespacho: 'VIAJERO',
    porcentajeRecaudo: 0,
    valorKm: 0,
    kmRuta: 10,
  };
  await layOut({ [MANIFEST]: travelling });
  const remembered = { id: 'run-000001', ...travelling } as unknown as ManifiestoEntrega;
  const unread = vi.fn().mockRejectedValue(new Error('Sin conexión'));
  await expect(
    saveManifestEdit(remembered, ['A'], { ...context, ensurePayRead: unread }),
  ).rejects.toThrow('Sin conexión');
  expect(await stored(MANIFEST)).toEqual(travelling);

  const rules = { reglas: singlePercentRule(3), reglasKm: singleKmRule(350) };
  const ensurePayRead = async () => ({
    urbanPay: readUrbanPaySettings([]),
    travelPay: { ...readTravelPaySettings([]), ...rules },
  });
  await saveManifestEdit(remembered, ['A'], { ...context, ensurePayRead });
  expect(await stored(MANIFEST)).toMatchObject({
    porcentajeRecaudo: 0,
    valorKm: 350,
    tarifaKm: 3500,
  });
});

test('a run that went out before any pay was set takes all terms of today, and keeps them', async () => {
  const none = { pagoBase: 0, porcentajeRecaudo: 0, valorKm: 0, bonoDispersionAplicado: 0 };
  await updateStored(MANIFEST, none);
  const rules = { reglas: singlePercentRule(2), reglasKm: singleKmRule(1000) };
  const save = (urbanPay: Partial<UrbanPaySettings>) =>
    saveManifestEdit({ ...shown, ...none }, ['A', 'B', 'C'], {
      ...context,
      ensurePayRead: async () => ({
        urbanPay: { ...readUrbanPaySettings([]), ...urbanPay },
        travelPay: readTravelPaySettings([]),
      }),
    });
  const terms = { pagoBase: 20_000, porcentajeRecaudo: 2, valorKm: 1000 };
  await save({ pagoBase: 20_000, ...rules });
  expect(await stored(MANIFEST)).toMatchObject({ ...terms, tarifaBase: 29_010 });
  // A colleague whose screen has been open since before knows of no pay.
  await save({});
  expect(await stored(MANIFEST)).toMatchObject({ ...terms, tarifaBase: 29_010 });
});

test('an order that leads a trip to another town is paid by the way there', async () => {
  const fuel = { manifiestoId: 'run-000001', codigoCuentaContable: '519535', monto: 50_000 };
  const trip: Content = {
    ...run,
    tipoDespacho: 'VIAJERO',
    pedidosIds: ['A'],
    ciudadRuta: 'GIRARDOT - EL ESPINAL',
    kmRuta: 130,
    valorKm: 350,
    gastoGasolina: 50_000,
    costoPeajes: 63_800,
  };
  await layOut({
    [MANIFEST]: trip,
    'gastos_generales/tanqueo': fuel,
    'pedidos/A': order('C1', 120_000, { ciudad: 'Girardot' }),
    'pedidos/B': order('C1', 80_000, { ...free, ciudad: 'Espinal (Centro)' }),
    'pedidos/D': order('C3', 99_500, { ...free, ciudad: 'Neiva' }),
  });
  const measureRun = vi.fn<ManifestEditContext['measureRun']>().mockResolvedValue({
    ...EMPTY_ROUTE_ESTIMATE,
    kmTotal: 414,
    gastoGasolina: 120_000,
    costoPeajes: 90_000,
    ciudadPrincipal: 'GIRARDOT - NEIVA',
  });
  const opened = { id: shown.id, ...trip } as unknown as ManifiestoEntrega;
  const save = (ids: string[]) => saveManifestEdit(opened, ids, { ...context, measureRun });

  expect(await save(['A', 'B'])).toBe('saved');
  expect(measureRun).not.toHaveBeenCalled();
  expect(await stored(MANIFEST)).toMatchObject({ kmRuta: 130, tarifaKm: 45_500 });

  expect(await save(['A', 'D'])).toBe('saved');
  const stops = measureRun.mock.lastCall?.[1].map(({ id }) => id);
  expect(stops).toEqual(['A', 'B', 'D']);
  expect(await stored(MANIFEST)).toMatchObject({
    kmRuta: 414,
    tarifaKm: 144_900,
    ciudadRuta: 'GIRARDOT - NEIVA',
    gastoGasolina: 50_000,
    costoPeajes: 90_000,
    costoRuta: 140_000,
    costosEstimados: { gasolina: 120_000, peajes: 90_000 },
  });

  // Nobody has been to Neiva, and nobody goes there any more.
  const toGirardot = { ...EMPTY_ROUTE_ESTIMATE, kmTotal: 110, ciudadPrincipal: 'GIRARDOT' };
  measureRun.mockResolvedValue(toGirardot);
  const longer = { ...opened, pedidosIds: ['A', 'B', 'D'] };
  expect(await saveManifestEdit(longer, ['A'], { ...context, measureRun })).toBe('saved');
  expect(await stored(MANIFEST)).toMatchObject({ kmRuta: 110, tarifaKm: 38_500, costoPeajes: 0 });
});

test('who may only look changes nothing, and nobody writes the total of an order', async () => {
  await signInWith(['entregas:ver']);
  await expect(saveManifestEdit(shown, ['A'], context)).rejects.toThrow('permissions');
  await expect(eliminarManifiesto(shown.id)).rejects.toThrow('permissions');
  expect(await stored(MANIFEST)).toEqual(run);
  await signInWith(['admin:full_access']);
  await expect(updateDoc(orderDocument('A'), { total: 1 })).rejects.toThrow('permissions');
});
