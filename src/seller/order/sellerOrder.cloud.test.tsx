/*
 * Drives the seller's card through whole sales and corrections against the local test cloud, then
 * compares what the card shows, what the seller is told and what is stored. Product and numbering
 * are laid out once for all tests, so stock and invoice numbers carry over from one to the next; a
 * client code for each test keeps the orders apart. Failures are arranged with `fail` just before
 * the save they are meant for. Drafts live in local storage, which is emptied after each test.
 */
import { act, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { readStoredOrder } from '@/core/records/storedOrder';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { listOrderDrafts } from '@/seller/order/orderDraft';
import { aClient, anOrder, anOrderLine, aProduct } from '@/testing/sampleRecords';
import { openSellerDay } from '@/testing/sellerDay';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

const TODAY = todayLocalISODate();
/**
 * The first test expects exactly FV-10, so it has to be the first to save an order; later ones
 * accept other numbers.
 */
const numbering = {
  id: 'n',
  prefijo: 'FV-',
  siguienteNum: 10,
  numInicial: 1,
  numFinal: 99,
  activa: true,
};
const product = aProduct({ stock_disponible: 500, activo: true });
/**
 * At 2000 a unit the totals tell the units: 6000 is three of them.
 */
const line = (unidades: number, sku = 'A') => anOrderLine({ sku, precio: 2000, unidades });
/**
 * One free unit for every 12 sold, so 24 units earn 2.
 */
const dozen = {
  id: 'docena',
  activo: true,
  tipo: 'DOCENA_13',
  beneficio: { sku_lider: 'A', sku_bonificado: 'A', cada_unidades: 12, bonificacion_cantidad: 1 },
};

beforeAll(async () => {
  await signInWith(['pedidos:crear', 'pedidos:editar', 'pedidos:ver'], { id: 'ven-01' });
  await layOut({
    'productos/A': { ...product },
    'configuracion/maestroNumeraciones': { numeraciones: [numbering] },
  });
});
// A test that fails halfway would otherwise leave its fake signal, storage or timer to the next
// one, and a leftover draft could raise a question there.
afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

/** The phone's copy of the client is older than the stored one. */
async function addClient(codigo: string) {
  // A sale that wrote this whole copy back would turn the stored 'nuevo' into 'viejo'.
  const client = aClient({ codigo, id: `doc-${codigo}`, celular: 'viejo' });
  await layOut({ [`clientes/${client.id}`]: { codigo, nombre: 'Tienda', celular: 'nuevo' } });
  return client;
}

/**
 * `clientId` may be the document id or the code, and '' opens the day without a client. What
 * `more` holds replaces the defaults.
 */
const open = (clientId: string, more: Partial<SellerControllerInput>) =>
  openSellerDay(
    {
      selectedDate: TODAY,
      catalogo: [product],
      numeraciones: [numbering],
      ofertas: [dozen],
      ...more,
    },
    clientId,
  );
const ordersOf = async (code: string) =>
  (await storedIn('pedidos')).filter(({ clienteId }) => clienteId === code);

test('an order is saved once, edited with the stock that it holds, and changes only its own fields of the client', async () => {
  const client = await addClient('C-1');
  // Dated long ago, these count for the client's average but are not taken for the order of the
  // day.
  const allPedidos = [100_000, 200_000].map((total) =>
    anOrder({ id: `p${total}`, total, fecha: '2020-01-01' }),
  );
  const { result, told, unmount } = open(client.id, { clientes: [client], allPedidos });
  act(() => {
    result.current.handleAddManualLine(line(24));
    result.current.handleAgregarOfertaGlobal(dozen);
  });
  // Both presses happen before the first answer, and only one order may come of them.
  await act(() =>
    Promise.all([result.current.handleFacturarPedido(), result.current.handleFacturarPedido()]),
  );
  expect(result.current).toMatchObject({
    facturaNum: 'FV-10',
    isOrdenLocked: true,
    hasExistingOrder: true,
  });
  await act(() => result.current.handleFacturarPedido());
  expect(await ordersOf('C-1')).toMatchObject([
    {
      total: 48_000,
      fecha: TODAY,
      items: [{ qty: 24 }, { qty: 2, esBonificacion: true, bloqueado: true }],
    },
  ]);
  expect(listOrderDrafts('ven-01')).toEqual([]);
  // The client is written apart from the order, so the test waits for it. The average is (100,000
  // + 200,000 + 48,000) / 3 = 116,000.
  await waitFor(async () =>
    expect(await stored('clientes/doc-C-1')).toMatchObject({
      ticket_promedio: 116_000,
      canal: 'POTENCIAL',
      celular: 'nuevo',
    }),
  );
  act(() => void result.current.handleAddManualLine(line(1)));
  expect(told.at(-1)).toContain('el pedido está bloqueado');
  unmount();

  const saved = (await ordersOf('C-1')).map(readStoredOrder);
  // With no stock left, 20 units pass only because an edit may draw on the units that the stored
  // order already holds.
  const soldOut = [{ ...product, stock_disponible: 0 }];
  const edit = open('C-1', { clientes: [client], allPedidos: saved, catalogo: soldOut });
  // Each step has its own `act`, because the next one must read the handlers of the new render
  // from `result.current`.
  const editUnits = (units: number) => {
    act(() => edit.result.current.handleEditarFactura());
    act(() => edit.result.current.handleUpdateLine(0, 'unidades', units));
    return act(() => edit.result.current.handleFacturarPedido());
  };
  await editUnits(20);
  // The press that loses its answer and the one after it must count as a single edit: 20 units
  // make the first, 10 the second, and `num_ediciones` ends at 2.
  await fail({ call: 'editarPedidoSeguro', how: 'loseAnswer' });
  await editUnits(10);
  await act(() => edit.result.current.handleFacturarPedido());
  expect(edit.result.current).toMatchObject({ totalFinal: 20_000, isOrdenLocked: true });
  await editUnits(5);
  expect(edit.told.at(-1)).toContain('Límite de ediciones (2) alcanzado.');
  // Cancelling drops the refused 5 units and brings back the stored 10, worth 20,000.
  act(() => edit.result.current.handleCancelarEdicion());
  expect(edit.result.current).toMatchObject({ totalFinal: 20_000, isOrdenLocked: true });
  expect(await ordersOf('C-1')).toMatchObject([{ num_ediciones: 2, items: [{ qty: 10 }] }]);
});

test("an order that a seller corrects for a colleague stays the colleague's sale", async () => {
  const client = await addClient('C-9');
  const ofColleague = { clienteId: 'C-9', vendedorId: 'ven-02', vendedorNombre: 'Diana' };
  const items = [{ ...line(4), qty: 4, subtotal: 8000 }];
  const sold = { ...ofColleague, fecha: TODAY, estado: 'FACTURADO', total: 8000, items };
  await layOut({ 'pedidos/o-9': { ...sold } });
  const allPedidos = (await ordersOf('C-9')).map(readStoredOrder);
  const { result } = open('C-9', { clientes: [client], allPedidos });
  act(() => result.current.handleEditarFactura());
  act(() => result.current.handleUpdateLine(0, 'unidades', 3));
  await act(() => result.current.handleFacturarPedido());
  // Three units at 2000. The editor is recorded in fields of its own, beside the colleague's
  // unchanged `vendedorId`.
  const edited = { total: 6000, usuarioEditorId: 'ven-01' };
  expect(await stored('pedidos/o-9')).toMatchObject({ ...ofColleague, ...edited });
});

test('a delivered order is not opened for an edit that the server would refuse', async () => {
  const items = [{ ...line(4), subtotal: 8000 }];
  // This order is only in the card's list and not in the cloud, so the warning has to come from
  // the card itself.
  const delivered = anOrder({ clienteId: 'C-11', fecha: TODAY, estado: 'ENTREGADO', items });
  const clientes = [await addClient('C-11')];
  const { result, told } = open('C-11', { clientes, allPedidos: [delivered] });
  act(() => result.current.handleEditarFactura());
  expect(told).toEqual(['warning: Este pedido ya fue entregado. Pide uno nuevo a la oficina.']);
  expect(result.current).toMatchObject({ isOrdenLocked: true, totalFinal: 8000 });
});

test('after a lost answer the second try shows the lines that were stored', async () => {
  const { result, told } = open('C-2', { clientes: [await addClient('C-2')] });
  act(() => void result.current.handleAddManualLine(line(3)));
  await fail({ call: 'crearPedidoSeguro', how: 'loseAnswer' });
  await act(() => result.current.handleFacturarPedido());
  // Whether the order was stored is unknown at this point, so the card stays open with its lines.
  expect(result.current).toMatchObject({ isOrdenLocked: false, pedidoSaveStatus: 'idle' });

  // Nine units would make 18,000. The 6000 expected below are the three units of the first try,
  // which the second finds instead of storing another order.
  act(() => result.current.handleUpdateLine(0, 'unidades', 9));
  await act(() => result.current.handleFacturarPedido());
  expect(told.at(-1)).toMatch(/^warning: La factura FV-\d+ ya estaba guardada/);
  expect(result.current).toMatchObject({ isOrdenLocked: true, totalFinal: 6000 });
  expect(await ordersOf('C-2')).toHaveLength(1);
  // An order that is found again, not created, leaves the client's figures as they were.
  expect(await stored('clientes/doc-C-2')).not.toHaveProperty('last_order_total');
});

test('an order on its way takes no more lines, also after a look at another client, and is no unsent one', async () => {
  const { result, told, questions } = open('C-7', { clientes: [await addClient('C-7')] });
  const addLine = () => act(() => void result.current.handleAddManualLine(line(3)));
  addLine();
  await fail({ call: 'crearPedidoSeguro', how: 'refuse' });
  // The promise is kept and not awaited, so the following steps run while the order is still on
  // its way.
  let saving = Promise.resolve();
  act(() => {
    saving = result.current.handleFacturarPedido();
  });
  addLine();
  for (const code of ['C-8', 'C-7']) act(() => result.current.setSelectedClientId(code));
  act(() => result.current.switchSellerScreen('RUTA'));
  expect(questions).toEqual([]);
  addLine();
  // One refusal comes from the line added right after the press, the other from the one added
  // after the look at C-8.
  expect(told).toEqual(Array(2).fill(expect.stringContaining('el pedido está bloqueado')));

  await act(() => saving);
  act(() => result.current.switchSellerScreen('DASHBOARD'));
  expect(questions).toHaveLength(1);
  addLine();
  // The first and the last line are in, 6 units at 2000; the two that were refused in between are
  // not.
  expect(result.current).toMatchObject({ isOrdenLocked: false, totalFinal: 12_000 });
});

test("neither lines nor a late answer reach the next client's card, and another sale wipes nothing", async () => {
  const { result } = open('C-3', {
    clientes: [await addClient('C-3'), aClient({ codigo: 'C-4' })],
  });
  // All five calls run before a new render, so each must build on the result of the one before.
  // Removing the first line twice leaves the one with 3 units.
  act(() => {
    for (const units of [1, 2, 3]) result.current.handleAddManualLine(line(units));
    result.current.handleRemoveLine(0);
    result.current.handleRemoveLine(0);
  });
  let saving = Promise.resolve();
  act(() => {
    saving = result.current.handleFacturarPedido();
  });
  act(() => result.current.setSelectedClientId('C-4'));
  act(() => result.current.setVisitaComentario('Llamar antes'));
  // The draft of C-3 stays until its order is confirmed. C-4 has a comment but no lines, and a
  // draft without lines is not listed.
  expect(listOrderDrafts('ven-01')).toMatchObject([{ clientId: 'C-3', items: [{ unidades: 3 }] }]);
  await act(() => saving);
  expect(result.current).toMatchObject({
    ordenActual: [],
    isOrdenLocked: false,
    visitaComentario: 'Llamar antes',
  });
  // The late answer was kept for its own client: going back shows the saved order, 3 units at
  // 2000.
  act(() => result.current.setSelectedClientId('C-3'));
  expect(result.current).toMatchObject({ isOrdenLocked: true, totalFinal: 6000 });
});

test('lines that give way to an order of the office are named, also when that comes while they are sent', async () => {
  const { result, told } = open('C-10', { clientes: [await addClient('C-10')] });
  // Two lines of the same name, so that the warning has to tell the returned unit from the sold
  // ones by its tag.
  act(() => {
    result.current.handleAddManualLine({ ...line(24), nombre: 'Café', tag: 'Base' });
    result.current.handleAddManualLine({ ...line(1), nombre: 'Café', tag: 'Devolución' });
  });
  await fail({ call: 'crearPedidoSeguro', how: 'refuse' });
  let saving = Promise.resolve();
  act(() => {
    saving = result.current.handleFacturarPedido();
  });
  const ofOffice = { id: 'o', clienteId: 'C-10', fecha: TODAY, facturaNum: 'REM-2690' };
  const hearOfIt = () => act(() => result.current.input.onPedidoGuardado(anOrder(ofOffice)));
  // While the request is under way the draft may still become an order, so nothing is removed or
  // announced yet.
  hearOfIt();
  expect(told).toEqual([]);
  await act(() => saving);
  // The save has been refused by now, so hearing of the same order again ends the draft and names
  // its lines.
  hearOfIt();
  // The first message belongs to the refused save and is skipped.
  expect(told.slice(1)).toEqual([
    'warning: Este cliente ya tiene el pedido REM-2690 de hoy. Lo que habías escrito no se envió: 24 Café, 1 Café (Devolución). Agrégalo con EDITAR.',
  ]);
  expect(listOrderDrafts('ven-01')).toEqual([]);
});

test("an order kept without signal is offered the next day and goes out under the first day's request id", async () => {
  const clientes = [await addClient('C-5')];
  const signal = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const evening = open('C-5', { clientes, selectedDate: '2026-01-05' });
  // The draft is read back after writing, which is how the card notices that nothing was stored
  // and reports an error instead of a kept order.
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  act(() => void evening.result.current.handleAddManualLine(line(4)));
  await act(() => evening.result.current.handleFacturarPedido());
  expect(evening.told.at(-1)).toMatch(/^error: No se pudo guardar el pedido en este dispositivo/);
  full.mockRestore();
  await act(() => evening.result.current.handleFacturarPedido());
  expect(evening.told.at(-1)).toMatch(/^warning: El pedido quedó guardado en este dispositivo/);
  // Written after the order was kept, the comment must still reach the draft: it is expected in
  // `notas` the next day.
  act(() => evening.result.current.setVisitaComentario('Urgente'));
  evening.unmount();
  signal.mockRestore();
  // Read before the order goes out, because a confirmed order takes its draft away.
  const requestId = listOrderDrafts('ven-01')[0]?.requestId;

  // The client already has an order today, so the kept one is not offered.
  const busyDay = open('', { clientes, allPedidos: [anOrder({ clienteId: 'C-5', fecha: TODAY })] });
  expect(busyDay.questions).toEqual([]);
  busyDay.unmount();

  const { result, questions } = open('C-5', { clientes });
  expect(questions).toMatchObject([
    { text: 'Tienes un pedido sin enviar de Tienda (05/01/2026). ¿Abrirlo?' },
  ]);
  act(() => void questions[0]?.confirm());
  expect(result.current).toMatchObject({ currentScreen: 'REGISTRAR_VENTA', totalFinal: 8000 });
  await act(() => result.current.handleFacturarPedido());
  // The order takes the day on which it is sent, not that of the draft, but keeps the draft's
  // request id.
  expect(await ordersOf('C-5')).toMatchObject([
    { fecha: TODAY, clientRequestId: requestId, notas: 'Urgente' },
  ]);
  expect(listOrderDrafts('ven-01')).toEqual([]);
});

test('an order whose answer takes too long is found by its request id', async () => {
  const { result } = open('C-6', { clientes: [await addClient('C-6')] });
  // Taken before the spy is set, or the replacement would call itself without end.
  const realTimer = setTimeout;
  // Only the 18-second limit of a save is shortened. The pauses and the 8-second limit of the
  // search by request id keep their real length.
  vi.spyOn(globalThis, 'setTimeout').mockImplementation((work, millis) =>
    realTimer(work, millis === 18_000 ? 200 : millis),
  );
  // The answer comes long after the shortened limit of 200 ms, so the card can only learn of the
  // order by searching for it.
  await fail({ call: 'crearPedidoSeguro', how: 'late', delay: 5000 });
  act(() => void result.current.handleAddManualLine(line(2)));
  await act(() => result.current.handleFacturarPedido());
  const [order] = await ordersOf('C-6');
  expect(result.current).toMatchObject({ isOrdenLocked: true, editingFacturaId: order?.id });
  expect(await stored('clientes/doc-C-6')).not.toHaveProperty('last_order_total');
});
