/*
 * Runs the client and visit handlers and the inventory logger against a real test project. Each
 * handler gets a context with just the parts its test needs, and the list functions in it are
 * mocks. The tests can therefore check both the stored document and what the app's list was told.
 * Confirmations go through the real dialog.
 */
import { render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { waitForPendingWrites } from 'firebase/firestore';
import { beforeAll, expect, test, vi } from 'vitest';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { db } from '@/core/cloud/cloudClient';
import { AlertModal } from '@/core/messages/AlertModal';
import type { Cliente } from '@/core/records/cliente';
import { createInventoryLogger } from '@/products/costing/inventoryLog';
import { useClientHandlers } from '@/shell/handlers/useClientHandlers';
import { useVisitHandlers } from '@/shell/handlers/useVisitHandlers';
import { layOut, signInWith, stored, storedIn } from '../../../local-cloud/testing/testProject';

/**
 * The test account signs in with this same id, so writes made in the actor's name match the
 * session.
 */
const actor = { actorId: 'u-1', actorName: 'Laura' };

/**
 * The cast silences the compiler: a part that a handler reads but the test left out is undefined
 * at run time.
 */
function appWith(parts: object): AppHandlerContext {
  return { currentActor: () => actor, ...parts } as AppHandlerContext;
}

/** The dialog takes no second press right after a first one. */
async function confirm() {
  // An ignored press leaves the button there, the expectation fails, and waitFor presses again. It
  // also covers a dialog that has not opened yet, since getByRole throws until then.
  await waitFor(async () => {
    await userEvent.click(screen.getByRole('button', { name: 'Confirmar' }));
    expect(screen.queryByRole('button', { name: 'Confirmar' })).toBeNull();
  });
}

beforeAll(async () => {
  await signInWith(['admin:full_access'], { id: actor.actorId });
  render(<AlertModal />);
});

test('an older client is deleted where it lies', async () => {
  await layOut({ 'clientes/a1b2': { codigo: 'C-9', nombre: 'Tienda' } });
  // The document id a1b2 differs from the code C-9. The handler is given the code and has to find
  // the document through this list.
  const held: Cliente[] = [{ id: 'a1b2', codigo: 'C-9', nombre: 'Tienda' }];
  const establecerClientes = vi.fn();
  const { result } = renderHook(() =>
    useClientHandlers(appWith({ clientes: held, establecerClientes })),
  );
  result.current.onDeleteClient('C-9');
  await screen.findByRole('heading', { name: 'Tienda' });
  await confirm();
  await screen.findByText('Cliente C-9 eliminado exitosamente.');
  expect(await stored('clientes/a1b2')).toBeUndefined();
  // The setter received a function; applied to the held list, it must take out the client.
  expect(establecerClientes.mock.lastCall?.[0](held)).toEqual([]);
});

test('a saved client keeps what the office has changed since this device read it', async () => {
  const visited = { ultimo_visita: '2026-06-10', last_order_date: '2026-06-10' };
  const held: Cliente = {
    ...{ id: 'C-7', codigo: 'C-7', nombre: 'Ana', nombre_negocio: 'Tienda' },
    ...visited,
  };
  // The state in the cloud: the office has set the phone to 311 and the price list to lp-2, while
  // this device still remembers 300 and lp-1.
  const since = { ...held, celular: '311', lista_precios: 'lp-2' };
  await layOut({ 'clientes/C-7': { ...since } });
  const remembered = { ...held, celular: '300', lista_precios: 'lp-1' };
  const establecerClientes = vi.fn();
  const { result } = renderHook(() =>
    useClientHandlers(appWith({ clientes: [remembered], establecerClientes })),
  );
  // The office sees the last purchase as the last visit.
  const shown = { ultimo_visita: '2026-05-20', last_order_date: '2026-05-20' };
  // Against the remembered client, the user has really changed only `barrio`; the two dates differ
  // merely through the way they are shown.
  const saved = { ...remembered, ...shown, barrio: 'Centro' };
  expect(await result.current.onSaveCliente(saved, true)).toBe(true);
  // So the phone stays 311, the price list lp-2 and the dates 2026-06-10, with Centro added. The
  // list on screen gets the same result.
  const whole = { ...since, barrio: 'Centro' };
  expect(await stored('clientes/C-7')).toMatchObject(whole);
  expect(establecerClientes.mock.lastCall?.[0]([since])).toEqual([whole]);
});

test('a client whose code names another place in the database is not saved', async () => {
  const { result } = renderHook(() => useClientHandlers(appWith({ clientes: [] })));
  // A slash separates the parts of a Firestore path, so 'C/1' cannot be a document id under the
  // clients.
  expect(await result.current.onSaveCliente({ codigo: 'C/1', nombre: 'x' })).toBe(false);
  // A client without any code is turned down in the same way.
  expect(await result.current.onSaveCliente({ nombre: 'x' })).toBe(false);
});

test('a visit changes its state in the name of the user, and goes from the list when deleted', async () => {
  await layOut({ 'clientes_visitas/v-1': { estado: 'Pendiente' } });
  // Returns the list as it is after the deletion; its length is the 0 expected further down.
  const eliminarVisitaLocal = vi.fn(() => []);
  const registrarCambioLocal = vi.fn();
  const { result } = renderHook(() =>
    useVisitHandlers(appWith({ visitas: { eliminarVisitaLocal }, registrarCambioLocal })),
  );
  await result.current.onUpdateVisitaStatus('v-1', 'Aceptada');
  expect(await stored('clientes_visitas/v-1')).toEqual({
    estado: 'Aceptada',
    updatedAt: expect.any(Date),
    updatedById: 'u-1',
    updatedByNombre: 'Laura',
  });
  result.current.onDeleteVisita('v-1');
  await confirm();
  // The next line reads the store without waiting, so the handler has to delete the document
  // before it reports the change.
  await waitFor(() => expect(registrarCambioLocal).toHaveBeenCalledWith('visitas', 0));
  expect(await stored('clientes_visitas/v-1')).toBeUndefined();
});

test('a changed product is logged in the name of the user', async () => {
  // Firestore by default rejects fields that are undefined, so the entry has to arrive in spite of
  // its `detalle`.
  createInventoryLogger(() => actor)({
    sku: 'A1',
    producto: 'Café',
    presentacion: '',
    tipoCambio: 'STOCK',
    valorAnterior: 1,
    valorNuevo: 2,
    fecha: '2026-06-10',
    detalle: undefined,
  });
  // The logger gives the test nothing to wait for; this resolves once the server has acknowledged
  // the writes pending now.
  await waitForPendingWrites(db);
  expect(await storedIn('historial_cambios_inventario')).toMatchObject([
    { sku: 'A1', usuario: 'Laura', usuarioId: 'u-1', createdAt: expect.any(Date) },
  ]);
});
