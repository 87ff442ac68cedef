import { beforeAll, expect, test } from 'vitest';
import {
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

beforeAll(() => signInWith(['inventario:ajustar_stock'], { id: 'u-1' }));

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
  await layOut({ 'productos/old-id': { sku: 'C', stock_disponible: 1 } });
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
    productChanges: { stock_disponible: 5 },
    logs: [log],
    actorName: 'Laura',
    actorId: 'u-1',
  };
  await commitProductAdjustment(adjustment);
  expect(await stored('productos/old-id')).toMatchObject({
    stock_disponible: 5,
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
