/*
 * Runs the office's order handlers against a local cloud project and compares what they store with
 * what the editor shows. The tests lay out stored records, mount the handlers over the real orders
 * store, drive them inside act and read the record back from the cloud. The list in memory and the
 * stored record are laid out separately, so a test can let them differ as if a colleague had
 * written meanwhile. Sign-in and numbering are set up once, while the calls noted by the error spy
 * are cleared before each test.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { useOrdersStore } from '@/core/history/useOrdersStore';
import * as alerts from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { Numeracion } from '@/core/records/numeracion';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { useAdminOrderHandlers } from '@/orders/admin-editor/useAdminOrderHandlers';
import { anOrder } from '@/testing/sampleRecords';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

/**
 * With no order in the list the next number is FV-5: siguienteNum 5 is above the highest used
 * number plus one, 0 + 1.
 */
const numeraciones: Numeracion[] = [
  { id: 'n', prefijo: 'FV-', numInicial: 1, numFinal: 99, siguienteNum: 5, activa: true },
];
const clientes: Cliente[] = [{ id: 'C-1', codigo: 'C-1', nombre: 'Ana', ciudad: 'Ibagué' }];
/**
 * The subtotal of 0 does not fit 2 × 1000. The totals expected below, such as 3000 for three
 * units, come from price and units instead.
 */
const rice: ItemPedido = { sku: 'A', nombre: 'Arroz', precio: 1000, unidades: 2, subtotal: 0 };

/**
 * The only seller the office knows. The id 'gone' in the orders below matches nobody in
 * adminUsers.
 */
const diana = { id: 'u-2', username: 'Diana', roleId: 'vendedor', celular: '3002' };

/**
 * Without a replacement implementation the spy only records: the real alert still runs.
 */
const showError = vi.spyOn(alerts, 'showErrorAlert');

/** The handlers over a real list of orders; `read` gives what they are by now. */
function openOffice(orders: Pedido[] = []) {
  const setAdminView = vi.fn();
  // Store and handlers share one render, so a change of the list renders the hook again and the
  // handlers see the new orders.
  const { result } = renderHook(() => {
    const pedidos = useOrdersStore();
    const app = {
      adminUsers: [diana],
      clientes,
      numeraciones,
      // Changes to the numbering go nowhere, so the handlers keep seeing siguienteNum 5.
      establecerNumeraciones: () => {},
      pedidos,
      registrarCambioLocal: () => {},
      setAdminView,
      currentActor: () => ({ actorId: 'u-1', actorName: 'Laura' }),
      resolveActorName: (id: string) => id,
    };
    // The cast hides that only part of the context is here: a handler that starts to use another
    // field finds undefined, and the type checker says nothing.
    return { pedidos, ...useAdminOrderHandlers(app as unknown as AppHandlerContext) };
  });
  act(() => result.current.pedidos.establecerPedidos(() => orders));
  // A function, because every render replaces result.current: handlers kept from an earlier render
  // would work on the state of that render.
  return { read: () => result.current, setAdminView };
}

beforeAll(async () => {
  await signInWith(['admin:full_access'], { id: 'u-1' });
  await layOut({ 'configuracion/maestroNumeraciones': { numeraciones } });
});
// mockClear returns the spy, which is itself a function, and Vitest runs a function returned from
// beforeEach as cleanup. The void keeps it from being called after each test.
beforeEach(() => void showError.mockClear());

test('an order changed after a lost answer is stored once, as it is now', async () => {
  const { read } = openOffice();
  act(() => read().handleAdminAddPedido());
  expect(read()).toMatchObject({ nextFacturaNum: 'FV-5', editingPedidoClienteId: 'C-1' });
  act(() => read().setOrdenActual([rice]));

  await fail({ call: 'crearPedidoSeguro', how: 'loseAnswer' });
  await act(() => read().handleAdminSaveNewPedido());
  expect(showError).toHaveBeenCalledWith('PEDIDO_NUEVO_ERROR', [expect.any(String)]);
  // After the failure the lines are still there and unlocked, so the same order can be changed and
  // saved again.
  expect(read()).toMatchObject({ isAdminOrdenLocked: false, ordenActual: [{ unidades: 2 }] });

  act(() => read().setOrdenActual(([line]) => [{ ...(line as ItemPedido), unidades: 3 }]));
  act(() => read().setVisitaComentario('Timbrar'));
  await act(() => read().handleAdminSaveNewPedido());
  // An array in toMatchObject must also match in length, so a second order left by the first
  // attempt would fail here. The total is that of the changed line, 3 × 1000.
  expect(await storedIn('pedidos')).toMatchObject([
    {
      facturaNum: 'FV-5',
      total: 3000,
      items: [{ qty: 3 }],
      ciudad: 'Ibagué',
      comentario: 'Timbrar',
    },
  ]);
  expect(read()).toMatchObject({ ordenActual: [], nextFacturaNum: null });
  expect(read().pedidos.pedidos).toHaveLength(1);
});

/**
 * An order in its stored form: the quantity is in qty and unidades is absent, unlike the lines
 * given to setOrdenActual.
 */
const order = (id: string) =>
  anOrder({
    id,
    facturaNum: `FV-${id}`,
    vendedorId: 'gone',
    vendedorNombre: 'Quien se fue',
    vendedorCelular: '3001',
    estado: 'Facturado',
    total: 2000,
    items: [{ ...rice, unidades: undefined, qty: 2, subtotal: 2000 }],
  });

test('an order of somebody who sells no more stays theirs until the office gives it to another, whose phone it then has', async () => {
  const held = order('o-1');
  // The id is the last part of the record's path, so it is left out of the fields.
  const { id, ...fields } = held;
  await layOut({ 'pedidos/o-1': fields });
  const { read } = openOffice([held]);
  act(() => read().handleAdminEditPedido('o-1'));
  await act(() => read().handleAdminSavePedido({ fecha: '2026-06-10', hora: '08:00' }));
  expect(showError).not.toHaveBeenCalled();
  expect(await stored('pedidos/o-1')).toMatchObject({
    vendedorId: 'gone',
    vendedorNombre: 'Quien se fue',
    hora: '08:00',
  });

  act(() => read().handleAdminEditPedido('o-1'));
  // Only the id is chosen here; the name and phone expected below come from Diana's entry in
  // adminUsers.
  act(() => read().setEditingPedidoCreadoPor('u-2'));
  await act(() => read().handleAdminSavePedido({}));
  expect(await stored('pedidos/o-1')).toMatchObject({
    vendedorId: 'u-2',
    vendedorNombre: 'Diana',
    vendedorCelular: '3002',
  });
});

test("an edit of the lines leaves a colleague's note, client and date, and one of the note their lines", async () => {
  const held = { ...order('o-3'), fecha: '2026-06-10', hora: '08:00' };
  const { id, ...fields } = held;
  const theirs = { notas: 'Por la tarde', clienteId: 'C-9', fecha: '2026-06-11' };
  // The date and hour with which the order was opened. Passing them back unchanged must not count
  // as an edit, or 10 June would overwrite the colleague's 11 June.
  const schedule = { fecha: held.fecha, hora: held.hora };
  await layOut({ 'pedidos/o-3': { ...fields, ...theirs } });
  const { read } = openOffice([held]);
  act(() => read().handleAdminEditPedido('o-3'));
  act(() => read().setOrdenActual([{ ...rice, unidades: 5 }]));
  await act(() => read().handleAdminSavePedido(schedule));
  expect(await stored('pedidos/o-3')).toMatchObject({ ...theirs, total: 5000 });

  // Now only the note is touched. The 5000 from the first edit has to survive, though the lines
  // are in the editor again.
  act(() => read().handleAdminEditPedido('o-3'));
  act(() => read().setVisitaComentario('Temprano'));
  await act(() => read().handleAdminSavePedido(schedule));
  expect(await stored('pedidos/o-3')).toMatchObject({ notas: 'Temprano', total: 5000 });
});

test('an order with an electronic draft stays as it is', async () => {
  const held = order('o-4');
  const { id, ...fields } = held;
  // The draft is only in the stored record, not in the order the editor holds, so the refusal has
  // to rest on what is stored.
  await layOut({ 'pedidos/o-4': { ...fields, facturasElectronicasIds: ['draft-1'] } });
  const { read } = openOffice([held]);
  act(() => read().handleAdminEditPedido('o-4'));
  act(() => read().setOrdenActual([{ ...rice, unidades: 5 }]));
  await act(() => read().handleAdminSavePedido());
  expect(showError).toHaveBeenCalledWith('PEDIDO_ACTUALIZADO_ERROR', [
    expect.stringContaining('borrador electrónico'),
  ]);
  expect(await stored('pedidos/o-4')).toMatchObject({ total: 2000 });
});

test('a change of state needs a comment and another state', async () => {
  const held = order('o-2');
  const { id, ...fields } = held;
  await layOut({ 'pedidos/o-2': fields });
  const { read } = openOffice([held]);
  const change = (state: string, comment: string) =>
    read().onUpdatePedidoStatus('o-2', state, comment);
  // Same state as the stored 'Facturado', since case does not count; the next call fails on a
  // comment of blanks alone.
  expect(await change('facturado', 'x')).toBe(false);
  expect(await change('anulado', '  ')).toBe(false);
  expect(await stored('pedidos/o-2')).toMatchObject({ estado: 'Facturado' });
  expect(await change('anulado', ' cerrado ')).toBe(true);
  expect(await stored('pedidos/o-2')).toMatchObject({
    estado: 'ANULADO',
    novedadObservacion: 'cerrado',
  });
});

test('a paid delivery that was voided by mistake is delivered again, with what the client has', async () => {
  // Two units were ordered and one was handed over. Only that one may move in the stock.
  const delivered = [{ sku: 'A', precio: 1000, cantidadSolicitada: 2, cantidadEntregada: 1 }];
  const held = {
    ...order('o-4'),
    estado: 'ENTREGADO',
    registroEntrega: {
      estadoFinal: 'ENTREGADO_PARCIAL',
      items: delivered,
      recaudo: { monto: 1000, metodo: 'EFECTIVO' },
    },
    salidaInventario: { unidades: { A: 1 }, entregasReintegradas: ['e-1'] },
  } as unknown as Pedido;
  const { id, ...fields } = held;
  await layOut({ 'pedidos/o-4': { ...fields }, 'productos/A': { sku: 'A', stock_disponible: 9 } });
  const { read } = openOffice([held]);
  const change = (state: string) => act(() => read().onUpdatePedidoStatus('o-4', state, 'x'));
  // The steps build on each other: voiding brings the delivered unit back, 9 + 1 = 10, and
  // restoring takes it out again, 10 - 1 = 9. The state asked for is FACTURADO, yet the order
  // returns to ENTREGADO because it had been delivered.
  for (const [state, estado, stock_disponible] of [
    ['ANULADO', 'ANULADO', 10],
    ['FACTURADO', 'ENTREGADO', 9],
  ] as const) {
    await change(state);
    expect(await stored('pedidos/o-4')).toMatchObject({ estado });
    expect(read().pedidos.pedidos).toMatchObject([{ estado }]);
    expect(await stored('productos/A')).toMatchObject({ stock_disponible });
  }
});

test('many are deleted, each once, and those that stay are named', async () => {
  await layOut({ 'pedidos/a': { total: 1 }, 'pedidos/b': { total: 1 }, 'pedidos/c': { total: 1 } });
  const { read } = openOffice([order('a'), order('b'), order('c')]);
  await fail({ call: 'eliminarPedidoSeguro', how: 'refuse', message: 'Ocupado.' });
  let summary = '';
  await act(async () => {
    // The blank id drops out and ' a ' is the same order as 'a', which leaves two to delete. One
    // is refused, hence "1 de 2" in the summary.
    await read()
      .onDeletePedidos(['a', ' a ', '', 'b'])
      .catch((error: Error) => {
        // The promise rejects even though one order was deleted. If it resolved, summary would
        // stay empty and the check below would fail.
        summary = error.message;
      });
  });
  expect(summary).toBe('Se eliminaron 1 de 2 pedidos. No eliminados: FV-a: Ocupado.');
  await waitFor(() => expect(read().pedidos.pedidos.map(({ id }) => id)).toEqual(['a', 'c']));
  expect(await stored('pedidos/b')).toBeUndefined();
});
