/*
 * Tests the back stacks of sellers and administrators against the DOM's own history. `openApp`
 * mounts the main views and the three navigation hooks wired together, and `phoneBack` goes back
 * one entry and waits for its event. The tests change screens through the setters, step back by
 * phone, request or gesture, and compare the view, the history state and the calls that close the
 * map. The history and the selected invoice are shared by all tests, so `beforeEach` resets them.
 */
import { act, fireEvent, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { pushModuleView } from '@/controls/navigation/appNavState';
import { requestBrowserBack } from '@/controls/navigation/browserBack';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { RoleCategory } from '@/core/users/roleCategories';
import { useAdminBackNavigation } from '@/shell/navigation/useAdminBackNavigation';
import { useAppBackNavigation } from '@/shell/navigation/useAppBackNavigation';
import { useFieldBackNavigation } from '@/shell/navigation/useFieldBackNavigation';
import { useMainViews } from '@/shell/navigation/useMainViews';

/**
 * The dashboard's back navigation reads nothing of an invoice but its id.
 */
const INVOICE = { id: 'f-1' } as FacturaCompra;

/**
 * Lives outside React, so a change to it causes no render; a test changes the view in the same
 * `act` to bring one.
 */
const invoiceView = { selected: null as FacturaCompra | null };
const closeMap = vi.fn();

/** The App's views with their back navigation, as a phone shows them. */
function openApp(role: RoleCategory) {
  const container = { current: document.createElement('div') };
  const session = { sesionActiva: true, categoriaRol: role };
  return renderHook(
    ({ facturas, mapaAbierto }) => {
      const vistas = useMainViews({ usuarioSesion: 'u-1', categoriaRol: role });
      const admin = useAdminBackNavigation({
        ...session,
        vista: vistas.vistaAdministrativa,
        establecerVista: vistas.establecerVistaAdministrativa,
        clienteSeleccionadoId: vistas.clienteSeleccionadoId,
        establecerClienteSeleccionadoId: vistas.establecerClienteSeleccionadoId,
        facturaSeleccionada: invoiceView.selected,
        establecerFacturaSeleccionada: (invoice) => {
          invoiceView.selected = invoice;
        },
        facturas,
      });
      const field = useFieldBackNavigation({ ...session, ...vistas });
      const back = useAppBackNavigation({
        ...session,
        contenedor: container,
        esMovil: true,
        admin,
        field,
        mapaAbierto,
        cerrarMapa: closeMap,
      });
      return { ...vistas, ...back };
    },
    { initialProps: { facturas: [INVOICE], mapaAbierto: false } },
  );
}

async function phoneBack() {
  // Listens before going back, because the event comes later. The app's listener was added at
  // mount and so runs before this one: once the promise resolves, the app has handled the step.
  const arrived = new Promise((resolve) =>
    window.addEventListener('popstate', resolve, { once: true }),
  );
  await act(async () => {
    history.back();
    await arrived;
  });
}

beforeEach(() => {
  localStorage.clear();
  // A new entry with empty state keeps the app from taking an earlier test's state for its own.
  history.pushState(null, '');
  invoiceView.selected = null;
  closeMap.mockClear();
});

test("the phone's back steps through a seller's screens and adds no entry", async () => {
  const { result, unmount } = openApp('vendedor');
  act(() => result.current.establecerPantallaVendedor('KPI'));
  act(() => result.current.establecerPantallaVendedor('PARETO_VIEW'));
  const entries = history.length;
  await phoneBack();
  expect(result.current.pantallaVendedor).toBe('KPI');
  await phoneBack();
  expect(result.current.pantallaVendedor).toBe('DASHBOARD');
  expect(history.length).toBe(entries);
  // A mounted app would go on answering the next test's popstate events.
  unmount();
});

test('a seller who opens the remembered screen anew finds the first one below it', async () => {
  const first = openApp('vendedor');
  act(() => first.result.current.establecerPantallaVendedor('PEDIDOS_CLIENTE'));
  first.unmount();

  // Takes the first app's state off the entry, so the second app has only the remembered screen to
  // start from.
  history.replaceState(null, '');
  const { result, unmount } = openApp('vendedor');
  expect(result.current.pantallaVendedor).toBe('PEDIDOS_CLIENTE');
  await phoneBack();
  expect(result.current.pantallaVendedor).toBe('DASHBOARD');
  unmount();
});

test('the dashboard goes back to the client it showed, and skips an invoice that is gone', async () => {
  const { result, rerender, unmount } = openApp('admin');
  // Client and view change in one `act`, so they make one step; apart, the client alone would be a
  // step of its own.
  act(() => {
    result.current.establecerClienteSeleccionadoId('C-1');
    result.current.establecerVistaAdministrativa('CLIENTE_KPI');
  });
  // The invoice is set before the view renders, so that the entry carries its id:
  // "FACTURA_COMPRA_VIEW::C-1::f-1".
  act(() => {
    invoiceView.selected = INVOICE;
    result.current.establecerVistaAdministrativa('FACTURA_COMPRA_VIEW');
  });
  act(() => result.current.establecerVistaAdministrativa('COSTOS'));
  // The list is now empty, so the entry below "COSTOS" names an invoice that `show` can't find and
  // replaces with the list of invoices.
  rerender({ facturas: [], mapaAbierto: false });
  await phoneBack();
  expect(result.current.vistaAdministrativa).toBe('COMPRAS_REPORTES_LIST');
  expect(invoiceView.selected).toBeNull();

  // The list of invoices took the missing invoice's place in the stack without a new history
  // entry, so the next step reaches the client.
  await phoneBack();
  expect(result.current).toMatchObject({
    vistaAdministrativa: 'CLIENTE_KPI',
    clienteSeleccionadoId: 'C-1',
  });
  // The client stays selected when the view changes, so the new entry names it too.
  act(() => result.current.establecerVistaAdministrativa('USUARIOS'));
  expect(history.state).toMatchObject({ adminView: 'USUARIOS', selectedClientId: 'C-1' });
  unmount();
});

test("a screen's own views are steps of the history, and another role's entries are none", async () => {
  const { result, unmount } = openApp('admin');
  act(() => result.current.establecerVistaAdministrativa('REPORTES'));
  // "CRM" isn't the screen on show, so its view is refused and no entry is added.
  expect(pushModuleView('CRM', 'LISTA')).toBe(false);
  expect(pushModuleView('REPORTES', 'COMPRAS')).toBe(true);
  expect(history.state).toMatchObject({ adminView: 'REPORTES', adminModuleView: 'COMPRAS' });

  act(() => requestBrowserBack());
  // The step back arrives later as an event, hence the wait. The entry below is the same screen
  // without its inner view.
  await waitFor(() => expect(history.state.adminModuleView).toBeUndefined());
  expect(result.current.vistaAdministrativa).toBe('REPORTES');

  // Made by hand: an entry of the app's own form, but with a role that the administrator's stack
  // turns down.
  const state = { __appNav: true, role: 'vendedor', screen: 'KPI' };
  act(() => void fireEvent(window, new PopStateEvent('popstate', { state })));
  expect(result.current.vistaAdministrativa).toBe('REPORTES');
  unmount();
});

test('with the map open, the first step back closes only the map', () => {
  const { result, rerender, unmount } = openApp('vendedor');
  act(() => result.current.establecerPantallaVendedor('KPI'));
  rerender({ facturas: [], mapaAbierto: true });
  // Has to come before the gesture, so that the timers it starts are the fake ones.
  vi.useFakeTimers();
  expect(result.current.requestGestureBack()).toBe(true);
  // The first gesture set the lock, which holds for 520 ms.
  expect(result.current.requestGestureBack()).toBe(false);
  // By 130 ms the accepted step has run, still within the lock.
  vi.advanceTimersByTime(130);
  vi.useRealTimers();
  expect(closeMap).toHaveBeenCalledTimes(1);
  expect(result.current.pantallaVendedor).toBe('KPI');
  unmount();
});

test("the phone's own back leaves no map over the screen that it returns to", async () => {
  const { result, rerender, unmount } = openApp('vendedor');
  act(() => result.current.establecerPantallaVendedor('KPI'));
  rerender({ facturas: [], mapaAbierto: true });
  // No gesture is involved: the popstate handler itself closes the map, besides changing the
  // screen.
  await phoneBack();
  expect(closeMap).toHaveBeenCalledTimes(1);
  unmount();
});
