/*
 * Runs the order services against the server functions of a local test project and checks what is
 * stored afterwards. Each test starts from no orders, a stock of 100 and the next invoice number
 * FV-10, so expected stock is 100 less the units ordered. Lost or late answers are arranged with
 * fail before the call they are to hit. The recorded calls show what was really sent.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { callFunction } from '@/core/documents/callables';
import type { Pedido } from '@/core/records/orderRecord';
import { actualizarEstadoPedido } from '@/dispatch/manifests/orderStateChange';
import {
  type Content,
  callsOf,
  fail,
  forgetCalls,
  layOut,
  removeDocuments,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';
import {
  editarPedido,
  eliminarPedido,
  enviarPedido,
  importarPedidosMasivos,
  type NewOrder,
} from './orderServices';

/**
 * vi.mock is moved above the imports, so the function its factory uses must be created by
 * vi.hoisted to exist in time.
 */
const recalcularManifiesto = vi.hoisted(() => vi.fn(async () => {}));
vi.mock('@/dispatch/manifests/manifestRecompute', () => ({ recalcularManifiesto }));

/**
 * At 1000 a unit, the total divided by 1000 gives back the units.
 */
const order = (units: number): NewOrder => ({
  clienteId: 'C-1',
  items: [
    {
      sku: 'A',
      nombre: 'Arroz',
      precio: 1000,
      qty: units,
      unidades: units,
      subtotal: units * 1000,
    },
  ],
  total: units * 1000,
});

const stock = async () => (await stored('productos/A'))?.stock_disponible;
const orders = () => storedIn('pedidos') as Promise<(Content & Pick<Pedido, 'id'>)[]>;

beforeEach(async () => {
  await signInWith(['admin:full_access']);
  await removeDocuments(...(await orders()).map(({ id }) => `pedidos/${id}`));
  await layOut({
    'productos/A': { sku: 'A', nombre: 'Arroz', stock_disponible: 100 },
    'configuracion/maestroNumeraciones': {
      numeraciones: [{ id: 'fv', prefijo: 'FV-', siguienteNum: 10, numFinal: 99, activa: true }],
    },
  });
  // Comes last, so that a test finds only its own calls in the record.
  await forgetCalls();
});

test('A creation whose answer was lost is one order after the second press', async () => {
  const options = { requestId: 'r-1', vendedorId: 'v-1' };
  // The server carries out the creation and only the answer is missing, which leaves the caller
  // unable to tell whether the order exists.
  await fail({ call: 'crearPedidoSeguro', how: 'loseAnswer' });
  await expect(enviarPedido(order(5), options)).rejects.toThrow('El servidor no respondió.');
  // The callback fails on purpose: the order already stands, so the service may only warn and must
  // still return it.
  const onNumeraciones = vi.fn(() => Promise.reject(new Error('sin estado')));
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const created = await enviarPedido(order(5), options, onNumeraciones);
  // One order, and a next number of 11 further down, show that the repeated request id used up
  // neither a second invoice number nor more stock.
  expect(await orders()).toEqual([
    expect.objectContaining({ id: created.pedidoId, facturaNum: 'FV-10', clientRequestId: 'r-1' }),
  ]);
  expect(created).toMatchObject({ numeroFactura: 'FV-10', updatedAtMs: expect.any(Number) });
  expect(onNumeraciones).toHaveBeenCalledWith([expect.objectContaining({ siguienteNum: 11 })]);
  expect(warn).toHaveBeenCalledOnce();
  expect(await stock()).toBe(95);
});

test('Two people at once: one edit is stored, the other is told to reload', async () => {
  const { pedidoId, updatedAtMs } = await enviarPedido(order(5), {});
  // Calls the server function directly, because editarPedido would refuse the second edit on this
  // device before the server could compare versions.
  const press = (units: number) =>
    callFunction('editarPedidoSeguro', {
      pedidoId,
      patch: order(units),
      opciones: { expectedUpdatedAtMs: updatedAtMs },
    });
  const results = await Promise.allSettled([press(6), press(7)]);
  const refused = results.filter((result) => result.status === 'rejected');
  expect(refused.map(({ reason }) => reason.message)).toEqual([
    'La factura fue modificada por otro usuario. Recarga antes de guardar.',
  ]);
  const [stays] = await orders();
  expect(stays?.num_ediciones).toBe(1);
  // Either edit may win: 6 units leave 94 and 7 leave 93, so the expected stock is taken from the
  // stored total.
  expect(await stock()).toBe(100 - Number(stays?.total) / 1000);
});

test('One edit of an order at a time; a failed one lets the next through', async () => {
  const { pedidoId, updatedAtMs } = await enviarPedido(order(5), {});
  // Version 0 is sent as given instead of being replaced by the stored one, and the server refuses
  // it as outdated. Not awaited, so that the edit is still running when the next one starts.
  const first = editarPedido(pedidoId, order(6), { expectedUpdatedAtMs: 0 });
  await expect(editarPedido(pedidoId, order(7))).rejects.toThrow('Ya hay un guardado en curso');
  await expect(first).rejects.toThrow('La factura fue modificada por otro usuario.');

  const onPrimaryWriteCommitted = vi.fn();
  // Passes only if the failed edit released the order. No version is given, so the service reads
  // the stored one first.
  const edited = await editarPedido(pedidoId, order(8), { onPrimaryWriteCommitted });
  expect(edited.updatedAtMs).toBeGreaterThan(updatedAtMs);
  expect(onPrimaryWriteCommitted).toHaveBeenCalledWith(edited);
  // Three edits but two calls: the one refused on the device was not sent.
  const sent = (await callsOf('editarPedidoSeguro')).map(({ content }) => content);
  expect(sent).toMatchObject([
    { opciones: { expectedUpdatedAtMs: 0 } },
    { opciones: { expectedUpdatedAtMs: updatedAtMs } },
  ]);
  expect(await stock()).toBe(92);

  await eliminarPedido(` ${pedidoId} `);
  // Deleting again must neither fail nor return the 8 units a second time, which would make the
  // stock 108.
  await eliminarPedido(pedidoId);
  expect(await stock()).toBe(100);
  await expect(editarPedido(pedidoId, {})).rejects.toThrow(`Pedido ${pedidoId} no encontrado.`);
});

test('A state change sends only what the server may write, and recomputes the manifest that it leaves', async () => {
  const { pedidoId } = await enviarPedido(order(5), {});
  // The stored fields are spread in so that the order keeps them when it is put on a manifest.
  await layOut({
    [`pedidos/${pedidoId}`]: { ...(await stored(`pedidos/${pedidoId}`)), manifiestoId: 'm-1' },
  });
  // The state change must stand even if the recomputation after it fails; only a warning is left.
  recalcularManifiesto.mockRejectedValueOnce(new Error('sin red'));
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const fields = { novedadGestionada: false, novedadGestionadaAt: new Date(), updatedBy: 'x' };
  await actualizarEstadoPedido(pedidoId, 'ANULADO', { camposAdicionales: fields });
  const [call] = await callsOf('actualizarEstadoPedidoSeguro');
  // The false value has to survive, and the date is sent as true rather than as a time from this
  // device.
  expect(call?.content).toMatchObject({
    extras: { camposAdicionales: { novedadGestionada: false, novedadGestionadaAt: true } },
  });
  expect(call?.content).not.toHaveProperty('extras.camposAdicionales.updatedBy');
  expect(recalcularManifiesto).toHaveBeenCalledWith('m-1', { actualizarGastos: true });
  expect(warn.mock.lastCall?.[0]).toMatch('no se pudo recalcular el manifiesto');
  expect(await stored(`pedidos/${pedidoId}`)).toMatchObject({
    estado: 'ANULADO',
    manifiestoId: null,
  });
  expect(await stock()).toBe(100);
});

test('An import that broke off says how far it came, and doubles nothing when it is sent again', async () => {
  // With batches of 50, these go out as 50, 50 and 20.
  const past = Array.from({ length: 120 }, (_, index) => ({
    ...order(1),
    facturaNum: `P-${index}`,
    fecha: '2026-01-05',
  }));
  // An empty list makes no call, otherwise the count of two below would be three.
  await importarPedidosMasivos([]);
  await fail({ call: 'importarPedidosMasivosSeguro', how: 'late', delay: 1 });
  await fail({ call: 'importarPedidosMasivosSeguro', how: 'loseAnswer' });
  // The first batch is late but answered, the second gets no answer. Only answered batches count,
  // so sentCount is 50 and the third batch isn't sent.
  await expect(importarPedidosMasivos(past)).rejects.toMatchObject({
    name: 'OrderImportError',
    sentCount: 50,
  });
  expect(await callsOf('importarPedidosMasivosSeguro')).toHaveLength(2);
  // Sends the unanswered batch again with the last 20; the total of 120 shows that none of it was
  // doubled.
  await importarPedidosMasivos(past.slice(50));
  expect(await orders()).toHaveLength(120);
  // Imported past orders take nothing from the stock.
  expect(await stock()).toBe(100);
});
