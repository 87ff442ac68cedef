import { beforeAll, expect, test } from 'vitest';
import {
  buildManualCostIndex,
  commitProductAdjustment,
  type ProductAdjustment,
  rememberManualCost,
  resolveManualCosts,
} from '@/products/costing/productCostService';
import { aProduct } from '@/testing/sampleRecords';
import {
  callsOf,
  fail,
  forgetCalls,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

const logged = (sku: string, tipoCambio: string, valorNuevo: number, day: number) => ({
  sku,
  tipoCambio,
  valorNuevo,
  createdAt: new Date(2026, 0, day),
});

const legacy = (sku: string) => aProduct({ sku, nombre: sku });

beforeAll(() =>
  signInWith(['inventario:ajustar_stock', 'productos:editar_precios'], { id: 'u-1' }),
);

test('manual costs come from one read of the log, together with what was saved meanwhile', async () => {
  await layOut({
    'historial_cambios_inventario/1': logged('a', 'COSTO', 5, 1),
    'historial_cambios_inventario/2': logged('A', ' costo ', 7, 2),
    'historial_cambios_inventario/3': logged('A', 'STOCK', 9, 3),
    'historial_cambios_inventario/4': logged('B', 'COSTO', 3, 3),
  });
  // Saved before anything was read: the costs of the other products must still be found.
  rememberManualCost('b', 4, new Date(2026, 0, 4).getTime());
  rememberManualCost('b', 2, new Date(2026, 0, 1).getTime());

  await fail({ call: 'read', how: 'refuse', status: 'PERMISSION_DENIED' });
  await expect(resolveManualCosts([legacy('A')])).rejects.toThrow();

  await forgetCalls();
  const own = { costoManualActual: 6, costoManualActualizadoMs: new Date(2026, 0, 2).getTime() };
  const products = [{ ...legacy('A'), ...own }, legacy('B')];
  const [first, second] = await Promise.all([
    resolveManualCosts(products),
    resolveManualCosts([legacy('A')]),
  ]);
  expect(first.get('A')?.value).toBe(6);
  expect(second.get('A')?.value).toBe(7);
  expect(first.get('B')?.value).toBe(4);
  expect(await callsOf('read')).toHaveLength(1);
});

test('an adjustment reaches the document that holds the product, with its log entries or not at all', async () => {
  // Somebody has changed the second price since this page read the product.
  const precios = { L1: { precio_base: 1500 }, 'p. mayor': { precio_base: 1400 } };
  await layOut({ 'productos/old-id': { sku: 'c', stock_disponible: 1, precios } });
  const log = {
    sku: 'C',
    producto: 'Café',
    presentacion: '',
    tipoCambio: 'STOCK',
    valorAnterior: 1,
    valorNuevo: 5,
    fecha: new Date(),
    detalle: undefined,
  };
  const adjustment: ProductAdjustment = {
    productId: 'old-id',
    sku: 'C',
    productChanges: { stock_disponible: 5, precios: { L1: { precio_base: 1600 } } },
    logs: [log],
    actorName: 'Laura',
    actorId: 'u-1',
  };
  await commitProductAdjustment(adjustment);
  expect(await stored('productos/old-id')).toMatchObject({
    stock_disponible: 5,
    precios: { ...precios, L1: { precio_base: 1600 } },
    updatedAt: expect.any(Date),
  });
  const entriesOfC = async () =>
    (await storedIn('historial_cambios_inventario')).filter(({ sku }) => sku === 'C');
  expect(await entriesOfC()).toMatchObject([
    { valorNuevo: 5, usuario: 'Laura', usuarioId: 'u-1', createdAt: expect.any(Date) },
  ]);

  await expect(commitProductAdjustment({ ...adjustment, productId: 'gone' })).rejects.toThrow();
  const tooMany = { ...adjustment, logs: Array.from({ length: 500 }, () => log) };
  await expect(commitProductAdjustment(tooMany)).rejects.toThrow('límite atómico');
  expect(await entriesOfC()).toHaveLength(1);
});

test('a product tells every page its last manual cost', async () => {
  const later = { costoManualActual: 9, costoManualActualizadoMs: Date.now() + 60_000 };
  await layOut({ 'productos/D': { sku: 'd' }, 'productos/E': { sku: 'E', ...later } });
  for (const sku of ['D', 'E']) {
    const log = { sku, producto: '', presentacion: '', fecha: new Date() };
    await commitProductAdjustment({
      productId: sku,
      sku,
      productChanges: { costo: 1300 },
      logs: [{ ...log, tipoCambio: 'COSTO', valorAnterior: 1071, valorNuevo: 1300 }],
      actorName: 'Laura',
      actorId: 'u-1',
    });
  }
  const { costs } = buildManualCostIndex([
    { ...legacy('D'), ...(await stored('productos/D')) },
    { ...legacy('E'), ...(await stored('productos/E')) },
  ]);
  expect(costs.get('D')?.value).toBe(1300);
  // Work that an ended server left behind comes after a later change.
  expect(costs.get('E')?.value).toBe(9);
});
