import { expect, test } from 'vitest';
import {
  type ManualStockChange,
  syncManualNegativeStockCosting,
} from '@/purchasing/services/negativeStockCosting';
import { layOut, signInWith, storedIn } from '../../../local-cloud/testing/testProject';

const change = (stockActual: number, stockNuevo: number): ManualStockChange => ({
  sku: ' sh-001 ',
  producto: 'Shampoo',
  actor: { id: 'u-1', nombre: ' Ana ' },
  stockActual,
  stockNuevo,
  costoProvisionalUnitario: 1071.005,
  referencia: 'AJUSTE-INVENTARIO-SH-001',
});

const outflow = (fields: object) => ({
  sku: 'SH-001',
  origen: 'INVENTARIO_MANUAL',
  cantidadResuelta: 0,
  estado: 'PENDIENTE',
  ...fields,
});

async function manualRecords() {
  const records = await storedIn('costeo_salidas_negativas');
  return records.filter(({ sku, origen }) => sku === 'SH-001' && origen === 'INVENTARIO_MANUAL');
}

test('units below zero wait for a cost and are settled as they come back', async () => {
  await layOut({
    'costeo_salidas_negativas/venta': outflow({ origen: 'VENTA', cantidadPendiente: 7 }),
    'costeo_salidas_negativas/otro': outflow({ sku: 'SH-002', cantidadPendiente: 7 }),
  });
  await signInWith(['inventario:ajustar_stock']);

  await syncManualNegativeStockCosting(change(5, -3));
  // An answer was lost and the same change is told again.
  await syncManualNegativeStockCosting(change(5, -3));
  expect(await manualRecords()).toEqual([
    {
      id: expect.any(String),
      sku: 'SH-001',
      producto: 'Shampoo',
      presentacion: '',
      pedidoId: 'AJUSTE-INVENTARIO-SH-001',
      facturaNum: 'AJUSTE-INVENTARIO-SH-001',
      clienteNombre: '',
      cantidadOriginal: 3,
      cantidadPendiente: 3,
      cantidadResuelta: 0,
      costoProvisionalUnitario: 1071.01,
      costoProvisionalTotal: 3213.03,
      estado: 'PENDIENTE',
      origen: 'INVENTARIO_MANUAL',
      usuario: 'Ana',
      usuarioId: 'u-1',
      fecha: expect.any(Date),
      createdAt: expect.any(Date),
      updatedAt: expect.any(Date),
      stockAntes: 5,
      stockDespues: -3,
    },
  ]);

  await syncManualNegativeStockCosting(change(-3, -1));
  const partly = { cantidadPendiente: 1, cantidadResuelta: 2, estado: 'PARCIAL' };
  expect(await manualRecords()).toMatchObject([partly]);
  await syncManualNegativeStockCosting(change(-1, 4));
  const settled = { cantidadPendiente: 0, cantidadResuelta: 3, estado: 'RESUELTO' };
  expect(await manualRecords()).toMatchObject([settled]);
});

test('the record that changed longest ago is settled first', async () => {
  await layOut({
    'costeo_salidas_negativas/a': outflow({ cantidadPendiente: 2, updatedAt: new Date(2000) }),
    'costeo_salidas_negativas/b': outflow({ cantidadPendiente: 2, createdAt: new Date(1000) }),
    'costeo_salidas_negativas/c': outflow({ cantidadPendiente: 2, updatedAt: new Date(3000) }),
  });
  await signInWith(['inventario:ajustar_stock']);
  await syncManualNegativeStockCosting(change(-6, -3));
  const pending = (await manualRecords()).map(({ id, cantidadPendiente }) => [
    id,
    cantidadPendiente,
  ]);
  expect(Object.fromEntries(pending)).toMatchObject({ a: 1, b: 0, c: 2 });
});
