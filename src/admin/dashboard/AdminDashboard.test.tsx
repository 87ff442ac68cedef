import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AdminDashboard, type AdminDashboardProps } from '@/admin/dashboard/AdminDashboard';
import { adminScreens, screenModuleLoaders } from '@/admin/registry/screenRegistry';
import { ADMIN_MODULE_HOME } from '@/controls/navigation/adminEvents';
import type { KnownScreenId, ScreenId } from '@/controls/navigation/screenIds';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { Cliente } from '@/core/records/cliente';
import type { AdminMasterCatalogsState } from '@/shell/data/masterData/useAdminMasterCatalogs';
import {
  type DatosAdministracion,
  DatosAdministracionContext,
} from '@/shell/data/masterData/useDatosAdministracion';

// A promise that never settles: whatever waits for the sign-in stays waiting through the whole
// test, so nothing is read from the cloud after it.
vi.mock('@/core/cloud/cloudClient', () => ({ waitForAuthReady: () => new Promise(() => {}) }));
// The dashboard gets these same two objects, so an entry that a test adds here is the one that the
// dashboard finds.
vi.mock('@/admin/registry/screenRegistry', () => ({ adminScreens: {}, screenModuleLoaders: {} }));

type Draw = (props: Record<string, unknown>) => React.ReactElement;
const screens = adminScreens as unknown as Record<string, { draw: Draw }>;
const loaders = screenModuleLoaders as Record<string, () => Promise<void>>;

beforeEach(() => {
  for (const id of ['DASHBOARD', 'PEDIDOS_LIST', 'CLIENTES_LIST', 'CLIENTES_EDIT', 'KPI_VIEW'])
    screens[id] = { draw: () => <p>{id}</p> };
  // Prints the name it was given, which shows that the client's code was turned into a name: C-001
  // gives "KPI Doña Gladys".
  screens.CLIENTE_KPI = { draw: ({ forcedContextName }) => <p>{`KPI ${forcedContextName}`}</p> };
  vi.stubGlobal('scrollTo', () => {});
});
afterEach(() => {
  cleanup();
  // The two tables outlive a test. Without this, a loader that rejects or a screen that throws
  // would still be there for the next one.
  for (const table of [screens, loaders]) for (const id of Object.keys(table)) delete table[id];
});

const client = { id: 'C-001', codigo: 'C-001', nombre: 'Doña Gladys' };
const catalogs = { categorias: [], presentaciones: [], cargandoCatalogos: false };
/**
 * The dashboard maps over the purchase invoices at every render, so this list must exist even when
 * it is empty.
 */
const datos = {
  ...(catalogs as Partial<AdminMasterCatalogsState>),
  facturasCompra: [],
} as unknown as DatosAdministracion;

/** The App, as far as the dashboard's navigation needs it. */
function Host({
  permissions,
  view,
  clientCode = '',
  more,
}: {
  /**
   * With null the list of roles is empty while the user still names the role "cartera": the state
   * before the roles arrive.
   */
  permissions: PermissionId[] | null;
  view: ScreenId;
  clientCode?: string;
  /**
   * Spread last, so it wins over the state of Host as well as over the defaults.
   */
  more?: Partial<AdminDashboardProps>;
}) {
  // The view is just the starting value: a rerender with another one moves nothing. A test that
  // changes the screen from outside passes adminView in `more`.
  const [adminView, setAdminView] = useState(view);
  const [selectedClientId, setSelectedClientId] = useState(clientCode);
  const lists = Object.fromEntries(
    ['clientes', 'allPedidos', 'allVisitas', 'adminUsers', 'pedidosStatuses', 'catalogo'].map(
      (name) => [name, []],
    ),
  );
  // A code that isn't in the list, such as C-404, stays in selectedClientId while `selected` is
  // undefined. That pair is how the dashboard recognises a missing client.
  const props = {
    ...lists,
    clientes: [client],
    selected: selectedClientId === client.codigo ? client : undefined,
    roles: permissions ? [{ id: 'cartera', nombre: 'Cartera', permissions }] : [],
    currentUser: { id: 'u-1', username: 'Marta', roleId: 'cartera' },
    appSettings: {},
    editingFacturaCompra: null,
    adminView,
    setAdminView,
    selectedClientId,
    setSelectedClientId,
    onCloseMobileHeaderMenu() {},
    ...more,
  } as unknown as AdminDashboardProps;
  return (
    <DatosAdministracionContext value={datos}>
      <AdminDashboard {...props} />
      <output>{`${adminView} ${selectedClientId}`.trim()}</output>
    </DatosAdministracionContext>
  );
}

/**
 * An output element has the role "status" by itself. The text is "CLIENTES_LIST" without a client
 * and "CLIENTES_LIST C-001" with one.
 */
const shown = () => screen.getByRole('status').textContent;
const rail = () => within(screen.getByRole('navigation', { name: 'Pantallas' }));
/**
 * The asynchronous act lets a loader that has already settled take effect before the test goes on;
 * one that is still pending leaves the view as it was.
 */
const choose = (label: string) => act(async () => fireEvent.click(rail().getByLabelText(label)));

test('a narrow role sees its menu and a refusal, and the home as soon as the role allows it', () => {
  const narrow: PermissionId[] = ['gastos:ver_por_cuenta', 'clientes:ver'];
  const { rerender } = render(<Host permissions={null} view="DASHBOARD" />);
  // Host passes no isRoleDeleted, so a role that isn't found counts as still on its way: neither a
  // refusal nor the home is drawn.
  expect(screen.queryByRole('alert')).toBeNull();
  expect(screen.queryByText('DASHBOARD', { selector: 'p' })).toBeNull();

  rerender(<Host permissions={narrow} view="DASHBOARD" />);
  expect(within(screen.getByRole('alert')).getByRole('heading').textContent).toBe(
    'Acceso denegado',
  );
  expect(
    rail()
      .getAllByRole('button')
      .map((button) => button.title),
  ).toEqual(['Contactos', 'Flujo Caja', 'GASTOS GENERALES', 'Salir']);

  rerender(<Host permissions={[...narrow, 'dashboard:ver']} view="DASHBOARD" />);
  expect(screen.getByText('DASHBOARD', { selector: 'p' })).toBeTruthy();
  // The home is drawn with the desktop rail hidden, unlike the refusal before it.
  expect(screen.queryByRole('navigation', { name: 'Pantallas' })).toBeNull();
});

// The first id isn't in the registry and the second has no client to show, so both end in the card
// named after the view, under a header. A client that is selected but not found gets the card
// "Error" and no header.
test.each<[KnownScreenId | 'CLIENTE_SEGUIMIENTO_PROFUNDO', string, string, string | null]>([
  [
    'CLIENTE_SEGUIMIENTO_PROFUNDO',
    '',
    'CLIENTE SEGUIMIENTO_PROFUNDO',
    'Cliente Seguimiento Profundo',
  ],
  ['CLIENTE_KPI', '', 'CLIENTE KPI', 'Cliente Kpi'],
  ['CLIENTE_KPI', 'C-404', 'Error', null],
])('%s with the client "%s" shows the card "%s"', (view, clientCode, card, header) => {
  render(<Host permissions={['admin:full_access']} view={view} clientCode={clientCode} />);
  expect(screen.getByRole('heading', { level: 2 }).textContent).toBe(card);
  expect(screen.queryByRole('heading', { level: 1 })?.textContent ?? null).toBe(header);
});

test("a client's form keeps what is typed while the client changes, and begins anew for another", () => {
  // The input is uncontrolled, so its text lives in the DOM and is lost when the form is mounted
  // anew. That makes the text a probe for the key of the form: a new updatedAt keeps it, a new
  // code changes it.
  screens.CLIENTES_EDIT = { draw: () => <input aria-label="Nombre" /> };
  const form = (clientCode: string, updatedAt: number) => {
    const selected = { ...client, codigo: clientCode, updatedAt } as unknown as Cliente;
    const more = { selected, selectedClientId: clientCode };
    return <Host permissions={['admin:full_access']} view="CLIENTES_EDIT" more={more} />;
  };
  const { rerender } = render(form('C-001', 1));
  const typed = () => screen.getByLabelText<HTMLInputElement>('Nombre').value;
  fireEvent.change(screen.getByLabelText('Nombre'), { target: { value: 'Doña Gla' } });
  rerender(form('C-001', 2));
  expect(typed()).toBe('Doña Gla');
  rerender(form('C-002', 2));
  expect(typed()).toBe('');
});

function Broken(): never {
  throw new Error('Registro dañado');
}

test('a screen that fails leaves the menu standing, and the next one starts afresh', async () => {
  // React reports a caught render error on the console; the spy keeps that out of the test's
  // output.
  const silence = vi.spyOn(console, 'error').mockImplementation(() => {});
  screens.PEDIDOS_LIST = { draw: () => <Broken /> };
  render(<Host permissions={['admin:full_access']} view="PEDIDOS_LIST" />);
  expect(screen.getByRole('alert').textContent).toContain('Registro dañado');
  // Another view means another key, so the error boundary is mounted anew and doesn't carry the
  // failure over.
  await choose('Contactos');
  expect(screen.queryByRole('alert')).toBeNull();
  expect(screen.getByText('CLIENTES_LIST', { selector: 'p' })).toBeTruthy();
  silence.mockRestore();
});

test('the screen that was chosen last opens, however long the code of the first takes', async () => {
  let ordersArrive = () => {};
  // Hands the resolve function out of the promise, so the test decides when the code of the orders
  // has arrived.
  loaders.PEDIDOS_LIST = () =>
    new Promise((resolve) => {
      ordersArrive = resolve;
    });
  loaders.KPI_VIEW = () => Promise.resolve();
  render(<Host permissions={['admin:full_access']} view="CLIENTES_LIST" />);
  await choose('PEDIDOS');
  await choose('KPI');
  // The orders arrive after the indicators have opened. The late arrival belongs to an overtaken
  // choice and must not move the view.
  await act(async () => ordersArrive());
  expect(shown()).toBe('KPI_VIEW');
});

test('the side menu closes with another screen, not with the arrival of the first one', () => {
  const onCloseMobileHeaderMenu = vi.fn();
  // The view goes in through `more` because the state of Host ignores a later `view`.
  const phone = (adminView: ScreenId) => (
    <Host
      permissions={['admin:full_access']}
      view={adminView}
      more={{ adminView, mobileHeaderMenuOpen: true, onCloseMobileHeaderMenu }}
    />
  );
  const { rerender } = render(phone('DASHBOARD'));
  expect(onCloseMobileHeaderMenu).not.toHaveBeenCalled();
  rerender(phone('PEDIDOS_LIST'));
  expect(onCloseMobileHeaderMenu).toHaveBeenCalledOnce();
});

test('a screen whose code cannot be fetched leaves the present one', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  // The rejection is caught by the navigation: the view stays and the console gets the message
  // checked below.
  loaders.PEDIDOS_LIST = () => Promise.reject(new Error('offline'));
  render(<Host permissions={['admin:full_access']} view="CLIENTES_LIST" />);
  await choose('PEDIDOS');
  expect(shown()).toBe('CLIENTES_LIST');
  expect(log.mock.lastCall?.[0]).toBe('[Admin] No se pudo preparar el módulo PEDIDOS_LIST:');
  log.mockRestore();
});

test('the menu entry of the open module leads to its first view', async () => {
  const homes: ScreenId[] = [];
  const listen = (event: Event) => homes.push((event as CustomEvent).detail.view);
  window.addEventListener(ADMIN_MODULE_HOME, listen);
  render(<Host permissions={['admin:full_access']} view="CLIENTES_EDIT" clientCode="C-001" />);
  await choose('Contactos');
  expect(shown()).toBe('CLIENTES_LIST C-001');
  // The list is already open, yet its entry still sends the event. The indicators belong to
  // another module and add none, so two events are expected in all.
  await choose('Contactos');
  await choose('KPI');
  expect(homes).toEqual(['CLIENTES_LIST', 'CLIENTES_LIST']);
  // The listener sits on the window, which the cleanup after each test doesn't touch.
  window.removeEventListener(ADMIN_MODULE_HOME, listen);
});

test("a client's indicators close to the screen that opened them, else by the way back", async () => {
  screens.PEDIDOS_LIST = {
    draw: ({ onViewClientKPI }) => (
      <button type="button" onClick={() => (onViewClientKPI as (code: string) => void)('C-001')}>
        Indicadores
      </button>
    ),
  };
  const goBackAdmin = vi.fn();
  render(<Host permissions={['admin:full_access']} view="PEDIDOS_LIST" more={{ goBackAdmin }} />);
  await act(async () => fireEvent.click(screen.getByText('Indicadores')));
  expect(screen.getByText('KPI Doña Gladys')).toBeTruthy();
  await act(async () => fireEvent.click(screen.getByLabelText('Cerrar vista')));
  expect(shown()).toBe('PEDIDOS_LIST');
  expect(goBackAdmin).not.toHaveBeenCalled();
  // Unmounts the first dashboard and with it the memory of the opening screen, so the second one
  // starts directly on the indicators and has just the way back.
  cleanup();

  render(
    <Host
      permissions={['admin:full_access']}
      view="CLIENTE_KPI"
      clientCode="C-001"
      more={{ goBackAdmin }}
    />,
  );
  await act(async () => fireEvent.click(screen.getByLabelText('Cerrar vista')));
  expect(goBackAdmin).toHaveBeenCalledOnce();
});
