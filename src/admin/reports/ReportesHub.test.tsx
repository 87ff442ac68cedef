/*
 * Tests the reports hub in two layers: first its navigation hook against the browser history, then
 * the rendered hub against the permissions of a role. Each test starts with a dashboard entry in
 * the history and a REPORTES entry on top of it. Steps back through the history arrive later, so
 * those tests wait for the view; steps back in memory show at once.
 */
import {
  act,
  cleanup,
  fireEvent,
  render,
  renderHook,
  screen,
  waitFor,
} from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ReportesHub, type ReportesHubProps } from '@/admin/reports/ReportesHub';
import { useReportNavigation } from '@/admin/reports/useReportNavigation';
import { ADMIN_MODULE_HOME } from '@/controls/navigation/adminEvents';
import { pushModuleView } from '@/controls/navigation/appNavState';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { readScopedItem } from '@/core/storage/scopedStorage';
import type { AdminUser } from '@/core/users/adminUsers';

/**
 * The state of the hub's own history entry. The tests that replace it with null make the hub walk
 * back without the history.
 */
const screenEntry = { __appNav: true, role: 'admin', adminView: 'REPORTES' };

// The dashboard entry lies beneath, so that going back from the hub has somewhere to land.
beforeEach(() => {
  window.scrollTo = vi.fn();
  history.pushState({ ...screenEntry, adminView: 'DASHBOARD' }, '');
  history.pushState(screenEntry, '');
});
afterEach(cleanup);

/**
 * Runs the hook without the hub's surface. Every report may be opened unless a test passes its own
 * canOpen, and chooseMenuEntry sends the event that a click on the REPORTES menu entry stands for.
 */
function openHub(canOpen: (view: string) => boolean = () => true) {
  const onBack = vi.fn();
  const { result } = renderHook(() => useReportNavigation({ canOpen, onBack, onNavigate() {} }));
  const chooseMenuEntry = () =>
    act(() => {
      const event = new CustomEvent(ADMIN_MODULE_HOME, { detail: { view: 'REPORTES' } });
      window.dispatchEvent(event);
    });
  return { hub: result, onBack, chooseMenuEntry };
}

// Two links make two steps: from the PEDIDO tab of SALUD_INVENTARIO back to ROTACION_RAPIDA, then
// to the cards, which the hub calls 'DASHBOARD'. Only the third step leaves the hub through
// onBack.
test('links pile up reports, and each step back shows the one before', async () => {
  const { hub, onBack } = openHub();
  act(() => hub.current.openReportView('ROTACION_RAPIDA'));
  act(() => hub.current.onOpenOrderDraft());
  expect(hub.current).toMatchObject({ view: 'SALUD_INVENTARIO', inventoryTab: 'PEDIDO' });
  act(() => hub.current.reportsBack());
  await waitFor(() => expect(hub.current.view).toBe('ROTACION_RAPIDA'));
  act(() => hub.current.reportsBack());
  await waitFor(() => expect(hub.current.view).toBe('DASHBOARD'));
  act(() => hub.current.reportsBack());
  expect(onBack).toHaveBeenCalledOnce();
});

test('the menu entry leads to the cards, whatever entries a report has put on top', async () => {
  const { hub, chooseMenuEntry } = openHub();
  act(() => hub.current.openReportView('RENTABILIDAD_GLOBAL'));
  // With the report's own entry these make three above the hub's, and the menu entry has to get
  // past all of them.
  for (const utilidadTab of ['PAGOS', 'CARTERA']) {
    pushModuleView('REPORTES', 'RENTABILIDAD_GLOBAL', { utilidadTab });
  }
  chooseMenuEntry();
  expect(hub.current.view).toBe('DASHBOARD');
  await waitFor(() => expect(history.state).toEqual(screenEntry));
  // Asked again once the history has settled, because a late step back must not bring the report
  // up again.
  expect(hub.current.view).toBe('DASHBOARD');
});

test('without an entry of its own the hub walks back in memory', () => {
  history.replaceState(null, '');
  const { hub } = openHub();
  act(() => hub.current.openReportView('COMPRAS'));
  act(() => hub.current.openReportView('AUDITORIA'));
  act(() => hub.current.reportsBack());
  expect(hub.current.view).toBe('COMPRAS');
  act(() => hub.current.reportsBack());
  expect(hub.current.view).toBe('DASHBOARD');
});

test('a link to a report that the role may not see stays where it is', () => {
  const { hub } = openHub((view) => view !== 'INTELIGENCIA_CLIENTES');
  act(() => hub.current.onOpenClient('C-7'));
  expect(hub.current.view).toBe('DASHBOARD');
  // The client code is stored even though the report is refused.
  expect(readScopedItem('ic_cliente')).toBe('C-7');
});

/**
 * With a view, one more entry is pushed before rendering, so the hub opens straight on that
 * report.
 */
function show(permissions: PermissionId[], view?: string) {
  if (view)
    history.pushState({ ...screenEntry, adminModule: 'REPORTES', adminModuleView: view }, '');
  const host: ReportesHubProps = {
    onBack: vi.fn(),
    onNavigate: vi.fn(),
    nit: '',
    onViewFacturaCompra: vi.fn(),
    onEditFacturaCompra: vi.fn(),
    onDeleteFacturaCompra: vi.fn(),
    setCatalogo: vi.fn(),
    setListasDePrecios: vi.fn(),
    allFacturasCompra: [],
    clientes: [],
    ofertas: [],
    kpis: [],
    listasDePrecios: [],
    allPedidos: [],
    catalogo: [],
    adminUsers: [],
    allVisitas: [],
    currentUser: { roleId: 'oficina' } as AdminUser,
    roles: [{ id: 'oficina', nombre: 'Oficina', permissions }],
  };
  render(<ReportesHub {...host} />);
}

test('a role sees its cards alone', () => {
  show(['compras:ver', 'entregas:ver']);
  const cards = screen.getAllByRole('button').map((card) => card.querySelector('strong'));
  expect(cards.map((label) => label?.textContent)).toEqual([
    'REPORTE DE COMPRAS',
    'LOGÍSTICA Y SATISFACCIÓN',
  ]);
});

test('a role without any report is told so', () => {
  // 'reportes:ver' opens the REPORTES screen itself but brings no card with it.
  show(['reportes:ver']);
  expect(screen.getByText(/Acceso restringido/)).toBeTruthy();
});

// The right is checked before the report is looked up: 'VIEJO_REPORTE' is refused to an ordinary
// role, and only full access gets as far as the message that it isn't defined.
test.each<[string, PermissionId[], string, RegExp]>([
  ['a report without the right to it', ['compras:ver'], 'AUDITORIA', /Acceso restringido/],
  ['an unknown report', ['compras:ver'], 'VIEJO_REPORTE', /Acceso restringido/],
  ['an unknown report with full access', ['admin:full_access'], 'VIEJO_REPORTE', /no definida/],
  ['a report that was taken out', ['inventario:ver'], 'INTELIGENCIA_PRODUCTOS', /no definida/],
])('the history leads to %s', async (_, permissions, view, answer) => {
  show(permissions, view);
  expect(screen.getByText(answer)).toBeTruthy();
  // Only the refused cases go on to the button. Without a history state "Volver" works in memory,
  // so the cards can be checked right after the click.
  if (answer.source.includes('restringido')) {
    history.replaceState(null, '');
    fireEvent.click(screen.getByRole('button', { name: 'Volver' }));
    expect(screen.getByRole('heading', { name: 'Auditoría' })).toBeTruthy();
  }
});
