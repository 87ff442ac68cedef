import { doc, setDoc } from 'firebase/firestore';
import { beforeEach, expect, test, vi } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import type { FacturaCompra, PurchaseLine } from '@/core/records/purchaseRecords';
import { eliminarFacturaCompra } from '@/purchasing/services/deletePurchaseInvoice';
import { finishAbandonedCosting } from '@/purchasing/services/savePurchaseInvoice';
import { storePurchaseInvoice } from '@/purchasing/services/storePurchaseInvoice';
import { registrarPagoCompra } from '@/purchasing/services/supplierPayments';
import { layOut, signInWith, stored, storedIn } from '../../../local-cloud/testing/testProject';

/** Loses the answer of the transaction at that place: it is run again, as the SDK does, and still fails. */
const line = vi.hoisted(() => ({ made: 0, losesAt: 0 }));
vi.mock('@/core/documents/transactions', async (original) => {
  const { transact } = await original<typeof import('@/core/documents/transactions')>();
  const losing: typeof transact = async (update) => {
    const result = await transact(update);
    if (++line.made !== line.losesAt) return result;
    await transact(update);
    throw new Error('lost');
  };
  return { transact: losing };
});

const lines = (sku: string, cantidad: number): PurchaseLine[] => [
  { sku, cantidad, precioUnitario: 1000, ivaPorcentaje: 19 },
];

let userId = '';
beforeEach(async () => {
  line.losesAt = 0;
  ({ id: userId } = await signInWith([
    'compras:crear',
    'compras:recibir_mercancia',
    'compras:pagar',
    'compras:eliminar',
  ]));
});

/** The invoice has the id of its one product. */
const save = (id: string, units: number, saveId: string, loaded?: number, withStock = true) =>
  storePurchaseInvoice(
    { id, numeroFactura: id, lineas: lines(id, units), total: units * 1190 },
    {
      saveId,
      processInventory: withStock,
      opened: loaded ? { numeroFactura: id, lineas: lines(id, loaded) } : null,
    },
    userId,
    () => 'Ana',
  );
const remove = (id: string) => eliminarFacturaCompra(id, { actor: { id: userId } });
const where = async (collection: string, sku: string) =>
  (await storedIn(collection)).filter((record) => record.sku === sku);
const stockOf = async (sku: string) => (await stored(`productos/${sku}`))?.stock_disponible;

test.each([1, 2, 3, 4, 5])(
  'a save and a deletion whose write %i loses its answer move stock and costs once',
  async (place) => {
    const sku = `SAL-${place}`;
    const outflow = (order: string, units: number, at: number) => ({
      sku,
      pedidoId: `${sku}-${order}`,
      cantidadPendiente: units,
      cantidadResuelta: 0,
      costoProvisionalUnitario: 1000,
      createdAt: new Date(at),
    });
    await layOut({
      [`productos/otro-${sku}`]: { sku, stock_disponible: -15, validar_stock: 'false' },
      [`facturas_compra/vieja-${sku}`]: { lineas: [{ sku, qty: 1, precio: 100 }] },
      [`costeo_salidas_negativas/b-${sku}`]: outflow('P1', 5, 1000),
      [`costeo_salidas_negativas/a-${sku}`]: outflow('P2', 10, 2000),
      [`pedidos/${sku}-P1`]: { manifiestoId: sku, costoMercanciaFinal: 5000 },
      [`pedidos/${sku}-P2`]: { estado: 'FACTURADO' },
      [`manifiestos_entrega/${sku}`]: { costoMercanciaFinal: 5000 },
    });
    const figures = async () => ({
      product: await stored(`productos/otro-${sku}`),
      moved: (await where('inventoryLogs', sku)).map(({ cantidad }) => cantidad),
      pending: (await where('costeo_salidas_negativas', sku))
        .map(({ cantidadPendiente }) => cantidadPendiente)
        .sort(),
      adjustments: (await where('costeo_ajustes_compra', sku)).length,
      dispatched: (await stored(`pedidos/${sku}-P1`))?.costoMercanciaFinal,
      manifest: (await stored(`manifiestos_entrega/${sku}`))?.costoMercanciaFinal,
      waiting: await stored(`pedidos/${sku}-P2`),
      mark: (await stored(`facturas_compra/${sku}`))?.costeoPendiente,
    });

    line.losesAt = line.made + place;
    await save(sku, 12, 's').catch(() => save(sku, 12, 's'));
    line.losesAt = 0;
    const bought = await figures();
    expect(bought).toMatchObject({
      product: { stock_disponible: -3, costo: 1190 },
      moved: [12],
      pending: [0, 3],
      adjustments: 2,
      dispatched: 5950,
      manifest: 5950,
      waiting: { costoAjustesNegativos: 1330 },
      mark: false,
    });
    expect(bought.waiting).not.toHaveProperty('costoMercanciaFinal');

    line.losesAt = line.made + place;
    await remove(sku).catch(async () => (await stored(`facturas_compra/${sku}`)) && remove(sku));
    expect(await figures()).toMatchObject({
      product: { stock_disponible: -15, costo: 119 },
      moved: [12, 12],
      pending: [10, 5],
      adjustments: 0,
      dispatched: 5000,
      manifest: 5000,
      waiting: { costoAjustesNegativos: 0 },
      mark: undefined,
    });
  },
  30_000,
);

test('costs that a closed page left behind are made up for, but not those of a save under way', async () => {
  await layOut({
    'productos/TARDE': { sku: 'TARDE', stock_disponible: -10 },
    'costeo_salidas_negativas/tarde': {
      ...{ sku: 'TARDE', pedidoId: 'tarde', cantidadPendiente: 10, cantidadOriginal: 10 },
      ...{ costoProvisionalUnitario: 1000, createdAt: new Date('2026-01-01') },
    },
    'pedidos/tarde': { estado: 'FACTURADO' },
  });
  line.losesAt = line.made + 1;
  await expect(save('TARDE', 50, 's')).rejects.toThrow('lost');
  const costed = async () => (await stored('pedidos/tarde'))?.costoAjustesNegativos;
  await finishAbandonedCosting();
  expect(await costed()).toBeUndefined();
  await finishAbandonedCosting(Date.now() + 60_000);
  expect(await costed()).toBe(1900);
  expect(await stored('facturas_compra/TARDE')).toMatchObject({ costeoPendiente: false });
  expect(await stockOf('TARDE')).toBe(40);
});

test('goods count from their receipt on, and an old form undoes nothing', async () => {
  await layOut({ 'productos/A': { sku: 'A', stock_disponible: 5 } });
  await save('A', 10, 'first', undefined, false);
  await remove('A');
  await expect(save('A', 10, 'late', 10)).rejects.toThrow('ya no existe');
  await save('A', 10, 'second', undefined, false);
  expect(await stockOf('A')).toBe(5);

  await save('A', 10, 'one', 10);
  await save('A', 10, 'other', 10);
  await save('A', 10, 'old', 10, false);
  await expect(save('A', 11, 'older', 10, false)).rejects.toThrow('modificada por otro usuario');
  expect(await stockOf('A')).toBe(15);
  expect(await where('inventoryLogs', 'A')).toMatchObject([{ origen: 'COMPRA', cantidad: 10 }]);
  expect(await stored('facturas_compra/A')).toMatchObject({ mercanciaRecibida: true });

  await save('A', 12, 'edit', 10);
  await expect(save('A', 9, 'stale', 10)).rejects.toThrow('modificada por otro usuario');
  await save('A', 10, 'edit', 10, false);
  expect(await stockOf('A')).toBe(15);
});

test('a correction brings no old cost back, and free goods take none away', async () => {
  const bought = (minute: number, ...prices: number[]) => ({
    lineas: prices.map((precioUnitario) => ({ sku: 'C', cantidad: 1, precioUnitario })),
    guardadoAt: new Date(minute * 60_000),
  });
  const old = bought(1, 1000);
  await layOut({
    'productos/C': { sku: 'C' },
    'facturas_compra/C-old': old,
    'facturas_compra/C-new': bought(2, 0, 2000),
  });
  await storePurchaseInvoice(
    { id: 'C-old', lineas: old.lineas, fechaVencimiento: '2026-09-30' },
    { saveId: 'date', processInventory: false, opened: { lineas: old.lineas } },
    userId,
    () => 'Ana',
  );
  expect(await stored('facturas_compra/C-old')).toMatchObject({ fechaVencimiento: '2026-09-30' });
  await save('C', 1, 'c');
  await remove('C');
  expect(await stored('productos/C')).toMatchObject({ costo: 2380 });

  // Another product's line is corrected; MANUAL got its cost by hand since then.
  const others = ['MANUAL', 'D'].map((sku) => ({ sku, cantidad: 1, precioUnitario: 500 }));
  const manual = { costoManualActual: 700, costoManualActualizadoMs: 5 * 60_000 };
  await layOut({
    'productos/D': { sku: 'D', stock_disponible: 1 },
    'productos/MANUAL': { sku: 'MANUAL', costo: 700, ...manual },
    'facturas_compra/C-old': { ...old, lineas: [...old.lineas, ...others] },
  });
  await storePurchaseInvoice(
    { id: 'C-old', total: 9999, lineas: [...old.lineas, ...others, ...lines('D', 3)] },
    { saveId: 'd', processInventory: true, opened: { lineas: [...old.lineas, ...others] } },
    userId,
    () => 'Ana',
  );
  expect(await stored('productos/D')).toMatchObject({ stock_disponible: 4, costo: 595 });
  expect(await stored('productos/C')).toMatchObject({ costo: 2380 });
  expect(await stored('productos/MANUAL')).toMatchObject({ costo: 700 });
  expect(await stored('facturas_compra/C-old')).toMatchObject({ guardadoAt: old.guardadoAt });
});

test('a correction costs later outflows with no more units than it adds', async () => {
  const outflow = (units: number) => ({
    ...{ sku: 'N', cantidadPendiente: units, cantidadResuelta: 0 },
    createdAt: new Date(units),
  });
  await layOut({
    'productos/N': { sku: 'N', stock_disponible: -4 },
    'productos/OTHER': { sku: 'OTHER' },
    'costeo_salidas_negativas/n-before': outflow(4),
  });
  let seen: PurchaseLine[] | null = null;
  const correct = async (units: number, others: number) => {
    const lineas = [...lines('N', units), ...lines('OTHER', others)];
    await storePurchaseInvoice(
      { id: 'N', lineas, total: 99_999 },
      { saveId: `${units}-${others}`, processInventory: true, opened: seen && { lineas: seen } },
      userId,
      () => 'Ana',
    );
    seen = lineas;
    return (await where('costeo_salidas_negativas', 'N')).map(
      ({ cantidadPendiente }) => cantidadPendiente,
    );
  };
  expect(await correct(10, 1)).toEqual([0]);
  await layOut({ 'costeo_salidas_negativas/n-since': outflow(6) });
  expect(await correct(10, 2)).toEqual([0, 6]);
  expect(await correct(12, 2)).toEqual([0, 4]);
  expect(await correct(12, 3)).toEqual([0, 4]);
});

test('goods that are still to come give no product its cost', async () => {
  const invoice = (precio: number, minute: number, more = {}) => ({
    lineas: [{ sku: 'P', cantidad: 1, precioUnitario: precio, ivaPorcentaje: 19 }],
    guardadoAt: new Date(minute * 60_000),
    ...more,
  });
  await layOut({
    'productos/P': { sku: 'P' },
    'facturas_compra/P-here': invoice(3000, 1),
    'facturas_compra/P-awaited': invoice(1000, 2, { mercanciaRecibida: false }),
  });
  await save('P', 1, 'p');
  await remove('P');
  expect(await stored('productos/P')).toMatchObject({ costo: 3570 });
});

test('the guard lets goods arrive below zero, and keeps sold ones from leaving', async () => {
  await layOut({ 'productos/G': { sku: 'G', stock_disponible: -15 } });
  await save('G', 12, 's');
  await expect(remove('G')).rejects.toThrow('para G. Stock actual: -3, ajuste: -12.');
  await expect(save('NADA', 1, 's')).rejects.toThrow('SKU(s) en catálogo: NADA.');
});

test('a payment is made once, by the server alone, and outlives a save', async () => {
  const savedAt = new Date('2026-01-05T10:00:00Z');
  await layOut({
    'facturas_compra/P': {
      lineas: lines('P', 10),
      total: 11900,
      estado: 'PARCIAL',
      saldoPendiente: 10000,
      updatedAt: savedAt,
    },
  });
  const pay = (monto: number, expectedMontoPagado: number, requestId?: string) =>
    registrarPagoCompra({
      facturaId: 'P',
      monto,
      expectedMontoPagado,
      cuentaPagoContable: '1110',
      requestId,
    });
  await expect(pay(10001, 1900)).rejects.toThrow('El pago supera el saldo pendiente');
  await pay(4000, 1900, 'r1');
  expect(await pay(4000, 1900, 'r1')).toEqual({ montoAplicado: 4000, estado: 'PARCIAL' });
  await expect(pay(4000, 1900)).rejects.toThrow('La factura recibió otro pago.');
  expect(await storedIn('pagos_proveedores')).toMatchObject([{ id: 'pago_r1', monto: 4000 }]);
  expect(await stored('facturas_compra/P')).toMatchObject({ guardadoAt: savedAt });

  await expect(save('P', 4, 's', 10)).rejects.toThrow('por debajo del valor ya pagado');
  await save('P', 10, 's', 10, false);
  expect(await stored('facturas_compra/P')).toMatchObject({
    montoPagado: 5900,
    saldoPendiente: 6000,
  });
  await expect(setDoc(doc(db, 'pagos_proveedores/x'), { monto: 1 })).rejects.toThrow();
  await signInWith(['compras:editar']);
  await expect(pay(1, 5900)).rejects.toThrow('No tienes permiso');
});

test("the invoice's head: a colleague's change of another field stays, one of the same field is told", async () => {
  const opened = { numeroFactura: 'F-1', fechaVencimiento: '2026-09-10', lineas: lines('HEAD', 2) };
  await layOut({
    'facturas_compra/HEAD': { ...opened, fechaVencimiento: '2026-09-30', total: 2380 },
  });
  const change = (fields: Partial<FacturaCompra>) =>
    storePurchaseInvoice(
      { id: 'HEAD', total: 2380, ...opened, ...fields },
      { saveId: 'head', processInventory: false, opened },
      userId,
      () => 'Ana',
    );
  await expect(change({ fechaVencimiento: '2026-10-15' })).rejects.toThrow('Otro usuario modificó');
  await change({ numeroFactura: 'F-11' });
  expect(await stored('facturas_compra/HEAD')).toMatchObject({
    numeroFactura: 'F-11',
    fechaVencimiento: '2026-09-30',
  });
});
