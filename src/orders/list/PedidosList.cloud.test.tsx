import { cleanup, render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import { showErrorAlert } from '@/core/messages/alertService';
import { PermissionsProvider } from '@/core/permissions/PermissionsProvider';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { Pedido } from '@/core/records/orderRecord';
import { exportOrdersWorkbook } from '@/orders/documents/orderWorkbooks';
import { PedidosList, type PedidosListProps } from '@/orders/list/PedidosList';
import { DEFAULT_APP_SETTINGS } from '@/shell/data/defaults';
import { anOrder } from '@/testing/sampleRecords';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

vi.mock('@/orders/documents/orderWorkbooks');
afterEach(cleanup);

const order = (id: string, more: Partial<Pedido> = {}) =>
  anOrder({
    id,
    facturaNum: id.toUpperCase(),
    fecha: '2026-03-05',
    clienteNombre: 'Tienda La 15',
    estado: 'FACTURADO',
    items: [{ sku: 'A', nombre: 'Arroz', precio: 1000, qty: 2, subtotal: 2000 }],
    total: 2000,
    ...more,
  });

const NOTHING: PedidosListProps = {
  pedidos: [],
  onPedidoGuardado() {},
  formasDePago: [],
  catalogo: [],
  clientes: [],
  estadosDePedido: [],
  adminUsers: [],
};

function show(permissions: PermissionId[], props: Partial<PedidosListProps>) {
  const roles = [{ id: 'oficina', permissions }];
  const list = (more: Partial<PedidosListProps> = {}) => (
    <PermissionsProvider roleId="oficina" roles={roles}>
      <PedidosList {...NOTHING} {...props} {...more} />
      <AlertModal />
    </PermissionsProvider>
  );
  const { rerender } = render(list());
  return (more: Partial<PedidosListProps>) => rerender(list(more));
}

const rowOf = (number: string) =>
  within(screen.getByRole('cell', { name: number }).closest('tr') as HTMLElement);
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
/** Presses right after another one don't count. */
const answer = (button: string) =>
  waitFor(async () => {
    await press(button);
    expect(screen.queryByRole('button', { name: button })).toBeNull();
  });
const readAlert = async (text: string) => {
  await waitFor(() => expect(screen.getByRole('alertdialog').textContent).toContain(text));
  await answer('Entendido');
};

test('A note stands on the order and once in the log; a failure keeps what was typed', async () => {
  const { id } = await signInWith(['pedidos:editar']);
  const stale = order('fv-1', { notas: '', comentario: 'Viejo', observaciones: 'Vieja' });
  await layOut({ 'pedidos/fv-1': { ...stale } });
  let orders = [stale];
  const onPedidoGuardado = (saved: Pedido) => {
    orders = [saved];
    again({ pedidos: orders });
  };
  const currentUser = { id, username: 'marta', roleId: 'oficina' };
  const again = show(['pedidos:editar'], { pedidos: orders, onPedidoGuardado, currentUser });

  const write = async (text: string) => {
    await press('Comentarios');
    const box = screen.getByPlaceholderText(/Escribe un comentario/);
    await userEvent.clear(box);
    if (text) await userEvent.type(box, text);
    await press('Guardar Comentario');
  };
  await fail({ call: 'write', how: 'refuse', status: 'PERMISSION_DENIED' });
  vi.spyOn(console, 'error').mockImplementationOnce(() => {});
  await write(' Llamar ');
  await readAlert('Error al guardar el comentario');
  expect(await storedIn('clientes_comentarios')).toEqual([]);
  await press('Guardar Comentario');
  await readAlert('Comentario guardado correctamente');
  expect(await stored('pedidos/fv-1')).toMatchObject({
    notas: ' Llamar ',
    comentario: ' Llamar ',
  });
  expect(await storedIn('clientes_comentarios')).toMatchObject([
    {
      comentario: 'Llamar',
      usuario: 'marta',
      usuarioId: id,
      clienteCodigo: 'C-1',
      pedidoId: 'fv-1',
    },
  ]);

  // A colleague has written a note that this screen hasn't heard of.
  await layOut({ 'pedidos/fv-1': { ...orders[0], notas: 'Portón azul' } });
  await press('Comentarios');
  await press('Guardar Comentario');
  await waitFor(() => expect(screen.queryByPlaceholderText(/Escribe un comentario/)).toBeNull());
  expect(await stored('pedidos/fv-1')).toMatchObject({ notas: 'Portón azul' });

  await write('');
  const emptied = { notas: '', comentario: '', observaciones: '' };
  await waitFor(() => expect(orders).toMatchObject([emptied]));
  expect(await stored('pedidos/fv-1')).toMatchObject(emptied);
  expect(await storedIn('clientes_comentarios')).toHaveLength(1);
});

test('The selection changes state one order after another and tells how many failed', async () => {
  const outcomes = [undefined, false, new Error('Sin inventario')];
  let running = 0;
  const onUpdatePedidoStatus = vi.fn(async () => {
    expect(++running).toBe(1);
    await Promise.resolve();
    running -= 1;
    const outcome = outcomes.shift();
    if (outcome instanceof Error) throw outcome;
    return outcome;
  });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  show(['pedidos:anular', 'pedidos:imprimir'], {
    pedidos: [
      order('fv-1', { facturaElectronicaNumeroPrincipal: 'FEQ-7' }),
      order('fv-2'),
      order('fv-3'),
    ],
    estadosDePedido: ['Pendiente', 'Facturado', 'Anulado'],
    onUpdatePedidoStatus,
  });
  for (const number of ['FV-3', 'FV-1', 'FV-2']) {
    await userEvent.click(rowOf(number).getByRole('checkbox'));
  }
  await press('Cambiar Estado');
  const state = screen.getByRole('combobox', { name: 'Estado' });
  expect(
    within(state)
      .getAllByRole('option')
      .map(({ textContent }) => textContent),
  ).toEqual(['-- Selecciona Estado --', 'Anulado']);
  await userEvent.selectOptions(state, 'Anulado');
  expect(screen.getByText(/FEQ-7 ya está emitida: necesita una nota crédito/)).toBeTruthy();
  await userEvent.type(screen.getByPlaceholderText(/Comentario obligatorio/), ' Doble ');
  await press('Confirmar');
  await readAlert('Se actualizaron 1 pedidos y 2 fallaron.');
  expect(onUpdatePedidoStatus.mock.calls).toEqual(
    ['fv-3', 'fv-1', 'fv-2'].map((id) => [id, 'ANULADO', 'Doble']),
  );
  expect(screen.getByRole('button', { name: 'Cambiar Estado' })).toHaveProperty('disabled', true);
  expect(screen.queryByPlaceholderText(/Comentario obligatorio/)).toBeNull();
});

test('Why the state of a single order stays as it is remains readable', async () => {
  const onUpdatePedidoStatus = async () => {
    showErrorAlert('Ya se cobró.');
    return false;
  };
  show(['pedidos:anular'], {
    pedidos: [order('fv-1')],
    estadosDePedido: ['Anulado'],
    onUpdatePedidoStatus,
  });
  await press('Cambiar estado');
  await userEvent.selectOptions(screen.getByRole('combobox', { name: 'Estado' }), 'Anulado');
  await userEvent.type(screen.getByPlaceholderText(/Comentario obligatorio/), 'Doble');
  await press('Confirmar');
  await readAlert('Ya se cobró.');
});

test('A draft opens in the tab of the click; a refusal closes the tab', async () => {
  await signInWith(['facturas_venta_electronicas:crear_borrador']);
  const line = { sku: 'A', nombre: 'Arroz' };
  const sold = order('fv-1', {
    items: [
      { ...line, precio: 6800, qty: 20, subtotal: 136_000 },
      { ...line, precio: 0, qty: 2, subtotal: 0, tag: 'Cambio' },
      { ...line, precio: -6800, qty: 1, subtotal: -6800, tag: 'Devolución' },
    ],
  });
  await layOut({ 'pedidos/fv-1': { ...sold } });
  const tab = { opener: window, close: vi.fn(), location: { replace: vi.fn() } };
  vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window);
  const again = show(['facturas_venta_electronicas:crear_borrador'], {
    pedidos: [sold],
    appSettings: { ...DEFAULT_APP_SETTINGS, companyNit: '12345' },
  });
  const invoice = async () => {
    await press('Abrir nueva factura electrónica en Alegra');
    expect(screen.getByText(/La devolución no va en esta factura/)).toBeTruthy();
    await answer('Confirmar');
  };
  await invoice();
  await readAlert('El NIT debe contener entre 6 y 11 dígitos');
  expect(tab.close).toHaveBeenCalledTimes(1);

  again({ appSettings: { ...DEFAULT_APP_SETTINGS, companyNit: '901.234.567-1' } });
  await invoice();
  await readAlert('Alegra abrió el borrador');
  const [draft] = await storedIn('facturas_venta_electronicas');
  expect(draft).toMatchObject({
    companyId: 'co-9012345671',
    lineas: [{ cantidad: 20, precio: 6800 }],
    total: 136_000,
  });
  expect(tab.opener).toBeNull();
  expect(tab.location.replace.mock.calls[0]?.[0]).toMatch(
    new RegExp(`/invoice/edit/id/${draft?.alegraId}$`),
  );

  // The list doesn't know of the draft yet.
  await invoice();
  await readAlert('Este pedido ya tiene un documento electrónico vinculado.');
  expect(await storedIn('facturas_venta_electronicas')).toHaveLength(1);
});

test('One export runs at a time, and says so', async () => {
  let finish = () => {};
  vi.mocked(exportOrdersWorkbook).mockReturnValue(
    new Promise((resolve) => {
      finish = resolve;
    }),
  );
  show(['reportes:exportar'], { pedidos: [order('fv-1')] });
  const isDisabled = (name: string) =>
    screen.getByRole<HTMLButtonElement>('button', { name }).disabled;
  await press('Exportar Excel Completo');
  expect([isDisabled('Exportando…'), isDisabled('Resumen Plano')]).toEqual([true, true]);
  finish();
  await waitFor(() => expect(isDisabled('Exportar Excel Completo')).toBe(false));
});

test('The compact form has only the search and the dates above the orders', () => {
  const all: PermissionId[] = ['pedidos:crear', 'pedidos:eliminar', 'reportes:exportar'];
  show(all, { pedidos: [order('fv-1')], hideModuleHeader: true });
  const titles = screen
    .getAllByRole('button')
    .map((button) => button.getAttribute('aria-label') ?? button.textContent);
  expect(titles).toEqual(['Filtrar por fecha', 'Ver pedido', 'Anterior', 'Siguiente']);
  expect(screen.getByLabelText('Buscar')).toBeTruthy();
  expect(screen.queryByRole('heading')).toBeNull();
});

test('An invoice waits for the data of the company', async () => {
  show(['facturas_venta_electronicas:crear_borrador'], { pedidos: [order('fv-1')] });
  await press('Abrir nueva factura electrónica en Alegra');
  await readAlert('Aún no están cargados los datos de la empresa.');
});
