import { act, renderHook } from '@testing-library/react';
import { useState } from 'react';
import { beforeAll, expect, test, vi } from 'vitest';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { alertModalRef } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import { readStoredOrder } from '@/core/records/storedOrder';
import { editarPedido } from '@/core/services/orderServices';
import type { MerchandiserDeskInputs } from '@/merchandiser/desk/deskInputs';
import { deskPriceList } from '@/merchandiser/desk/deskPriceList';
import { useMerchandiserOrderDesk } from '@/merchandiser/desk/useMerchandiserOrderDesk';
import { aClient, anOrder, anOrderLine, aProduct } from '@/testing/sampleRecords';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

/**
 * The next number is 10, hence the FV-10 expected below.
 */
const numbering = {
  id: 'n',
  prefijo: 'FV-',
  siguienteNum: 10,
  numInicial: 1,
  numFinal: 99,
  activa: true,
};
const oil = (sku: string, stock_disponible = 10) =>
  aProduct({ id: sku, sku, stock_disponible, activo: true });
/**
 * At 10,500 a unit, ten units make the 105,000 that the totals below build on.
 */
const line = (sku: string, unidades: number) => anOrderLine({ sku, precio: 10_500, unidades });

beforeAll(async () => {
  await signInWith(
    ['pedidos:crear', 'pedidos:editar', 'pedidos:ver', 'pedidos:gestionar_devoluciones'],
    { id: 'mer-01' },
  );
  await layOut({ 'configuracion/maestroNumeraciones': { numeraciones: [numbering] } });
});

/** A client and a product of this name. The list of orders changes only when the test brings it. */
async function openDesk(code: string, given: Partial<MerchandiserDeskInputs> = {}) {
  // The cloud gets its own copy of the product; the catalogue in the props can later show another
  // stock without changing the stored one.
  await layOut({ [`productos/${code}`]: { ...oil(code) }, [`clientes/${code}`]: { codigo: code } });
  const told: string[] = [];
  // Alerts are collected as text in place of being shown, so the tests can count them.
  alertModalRef.current = { show: (message) => told.push(message), confirm: vi.fn() };
  const onSaveCliente = vi.fn();
  const base: MerchandiserDeskInputs = {
    ...{ ofertas: [], listasDePrecios: [], empaques: [], motivosVisita: [], allComentarios: [] },
    viewMode: 'FACTURAR',
    session: { user: 'mer-01', role: 'mercaderista' },
    currentUser: { id: 'mer-01', username: 'Paula Rincón', roleId: 'mercaderista' },
    selectedCliente: aClient({ codigo: code, id: code, celular: 'viejo' }),
    catalogo: [oil(code)],
    numeraciones: [numbering],
    allPedidos: [],
    canCreateOrders: true,
    canEditOrders: true,
    onSaveCliente,
    onPedidoGuardado: vi.fn(),
    setNumeraciones: vi.fn(),
    onOpenClientView: vi.fn(),
    onOpenClientEdit: vi.fn(),
    ...given,
  };
  const { result, rerender } = renderHook(
    (more: Partial<MerchandiserDeskInputs>) => {
      const [allPedidos, setAllPedidos] = useState<Pedido[]>([]);
      // Puts the saved order first and removes its former copy, so an edit does not leave the
      // order in the list twice.
      const onPedidoGuardado = (saved: Pedido) =>
        setAllPedidos((orders) => [saved, ...orders.filter(({ id }) => id !== saved.id)]);
      // Fields given to rerender come last and win. Each rerender replaces the former ones, so a
      // field left out returns to its base value.
      const inputs = { ...base, allPedidos, onPedidoGuardado, ...more };
      const client = inputs.selectedCliente ?? aClient();
      return { ...useMerchandiserOrderDesk(inputs, client), allPedidos, setAllPedidos };
    },
    { initialProps: {} },
  );
  const storedOrders = async () =>
    (await storedIn('pedidos')).filter(({ clienteId }) => clienteId === code).map(readStoredOrder);
  return {
    desk: result,
    rerender,
    told,
    onSaveCliente,
    storedOrders,
    add: (units: number) => act(() => void result.current.handleAddManualLine(line(code, units))),
    // Presses the button twice without waiting in between, so each save also checks that a double
    // press has the effect of one.
    save: () => act(() => Promise.all([1, 2].map(() => result.current.handleFacturarPedido()))),
    async bringList() {
      const orders = await storedOrders();
      act(() => result.current.setAllPedidos(orders));
    },
  };
}

test("an order outlasts other people's sales, is stored once, and is edited with the stock that it holds", async () => {
  const { desk, add, save, told, rerender, bringList, storedOrders, onSaveCliente } =
    await openDesk('C-1');
  // A returned line that lowers the total by 500 and does not go back into stock.
  const damaged = {
    ...line('C-1', 1),
    precio: -500,
    subtotal: -500,
    tag: 'Devolución',
    reintegrarInventario: false,
  };
  add(10);
  act(() => desk.current.setOrdenActual((lines) => [...lines, damaged]));
  act(() => desk.current.setVisitaComentario('Temprano'));
  // An order of another day arrives while lines are being entered; it must not push them aside.
  act(() => desk.current.setAllPedidos([anOrder({ clienteId: 'C-1', fecha: '2020-01-01' })]));
  await save();
  expect(told).toEqual(['Factura FV-10 guardada y numerada con éxito.']);
  expect(onSaveCliente.mock.calls).toEqual([
    [expect.not.objectContaining({ celular: 'viejo' }), true],
  ]);
  await save();
  // Ten units less the return: 105,000 - 500 = 104,500. The single entry also proves that four
  // presses stored one order.
  expect(await storedOrders()).toMatchObject([
    {
      fecha: todayLocalISODate(),
      total: 104_500,
      notas: 'Temprano',
      vendedorId: 'mer-01',
      vendedorNombre: 'Paula Rincón',
    },
  ]);

  // The catalogue now shows no stock, yet 8 units must pass, because the order being edited
  // already holds 10.
  rerender({ catalogo: [oil('C-1', 0)] });
  act(() => desk.current.handleEditarFactura());
  act(() => desk.current.handleUpdateLine(0, 'unidades', 8));
  act(() => desk.current.setVisitaComentario('Tarde'));
  await bringList();
  await fail({ call: 'editarPedidoSeguro', how: 'loseAnswer' });
  await save();
  await save();
  // Of two successes within a second only the first is told, so nothing but the lost answer may read as a failure.
  expect(told.filter((text) => text.includes('ERROR'))).toHaveLength(1);
  await bringList();
  // 10 - 8 = 2: the edit took effect once although it was sent again, and the damaged line moved
  // no stock.
  expect(await stored('productos/C-1')).toMatchObject({ stock_disponible: 2 });
  expect(desk.current).toMatchObject({
    isOrdenLocked: true,
    visitaComentario: 'Tarde',
    ordenActual: [{ unidades: 8 }, { reintegrarInventario: false }],
  });

  act(() => desk.current.handleEditarFactura());
  // Changes the stored order past the desk while its edit is open. The list that follows must not
  // replace the open edit, and the save must be refused because the version has moved on.
  await editarPedido(desk.current.allPedidos[0]?.id ?? '', {
    items: [line('C-1', 3)],
    total: 31_500,
  });
  await bringList();
  await save();
  expect(told.at(-1)).toMatch(/modificada por otro usuario/);
  // Cancelling drops the open edit and shows the order as stored by the other change.
  act(() => desk.current.handleCancelarEdicion());
  expect(desk.current).toMatchObject({ isOrdenLocked: true, ordenActual: [{ unidades: 3 }] });

  // An annulled order no longer stands for the day, so the desk starts an empty one.
  act(() =>
    desk.current.setAllPedidos((all) => all.map((order) => ({ ...order, estado: 'ANULADO' }))),
  );
  expect(desk.current).toMatchObject({ isOrdenLocked: false, ordenActual: [] });
});

// The order is stored but its answer is lost. The desk must find it through a second press or
// through the list, whatever has changed on screen.
test.each([
  ['a second press with the stock gone', 'C-2', 10, 'press'],
  ['a second press with other lines', 'C-3', 4, 'press'],
  ['the list', 'C-4', 4, 'list'],
])('after a lost answer, %s shows the one order', async (_, code, units, way) => {
  const { desk, add, save, told, rerender, bringList, storedOrders } = await openDesk(code);
  add(10);
  await fail({ call: 'crearPedidoSeguro', how: 'loseAnswer' });
  await save();
  expect(desk.current).toMatchObject({ isOrdenLocked: false, totalFinal: 105_000 });
  // The rows with 10 units keep their lines and lose the stock; those with 4 change the line.
  if (units === 10) rerender({ catalogo: [oil(code, 0)] });
  else act(() => desk.current.handleUpdateLine(0, 'unidades', units));
  await (way === 'press' ? save() : bringList());
  await bringList();

  expect(await storedOrders()).toHaveLength(1);
  // The stored order wins: the total stays at 10 * 10,500 = 105,000, not the 42,000 of four units.
  expect(desk.current).toMatchObject({ isOrdenLocked: true, totalFinal: 105_000 });
  // The merchandiser hears of the first sending only where the lines on screen differed from it.
  expect(told.filter((text) => text.includes('primer envío'))).toHaveLength(units === 10 ? 0 : 1);
  expect(told.filter((text) => text.includes('ERROR'))).toHaveLength(1);
});

test("a late answer leaves the next client's order alone", async () => {
  const { desk, add, rerender } = await openDesk('C-5');
  add(2);
  let saving = Promise.resolve();
  // The promise is kept and not awaited, so the client can change while the save is still running.
  act(() => {
    saving = desk.current.handleFacturarPedido();
  });
  rerender({ selectedCliente: aClient({ codigo: 'C-6' }) });
  add(3);
  await act(() => saving);
  // The late answer still reaches the list, with 2 * 10,500 = 21,000 for the first client, while
  // the three new lines' units stay on an unlocked desk.
  expect(desk.current).toMatchObject({
    isOrdenLocked: false,
    ordenActual: [{ unidades: 3 }],
    allPedidos: [{ clienteId: 'C-5', total: 21_000 }],
  });
});

test.each([
  [{ canCreateOrders: false }, /No tienes permiso para crear pedidos/],
  [{ numeraciones: [{ ...numbering, activa: false }] }, /numeración de facturación activa/],
])('with %j nothing is sent and the lines stay', async (given, refusal) => {
  const { desk, add, save, told, storedOrders } = await openDesk('C-7', given);
  add(2);
  await save();
  expect(told[0]).toMatch(refusal);
  expect([desk.current.ordenActual.length, await storedOrders()]).toEqual([1, []]);
});

// The id and the name can come from different places: " tolima" matches no list, so it takes the
// id of the active one but keeps its own region. "NEIVA" finds "Neivá" despite the accent, and its
// name falls back to IBAGUE because it is not among the regions.
test.each([
  ['l-2', { id: 'l-2', name: 'HUILA' }],
  ['l-1', { id: 'l-1', name: 'IBAGUE' }],
  [' tolima', { id: 'l-2', name: 'TOLIMA' }],
  ['NEIVA', { id: 'l-3', name: 'IBAGUE' }],
  ['', { id: 'l-2', name: 'HUILA' }],
])('a client of the list "%s" is priced by %j', (clientList, expected) => {
  const lists = [
    { id: 'l-1', nombre: 'Mayorista', activa: false },
    { id: 'l-2', nombre: 'Huila', activa: true },
    { id: 'l-3', nombre: 'Neivá' },
  ];
  expect(deskPriceList(lists, clientList)).toEqual(expected);
});
