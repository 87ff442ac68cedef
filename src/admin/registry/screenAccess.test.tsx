/*
 * Checks that the screens' permission rules, the role checks of useDashboardPermissions and the
 * two menus agree with each other. A list of permissions becomes a single role run through the
 * real hook, and the rule for a screen is then judged by that result. Nothing is mocked, so a
 * change to a rule, a menu entry or the hook shows up here.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { adminHomeMenuItems } from '@/admin/home/adminHomeMenu';
import { adminMenuItems, prefetchScreenIds, visibleMenuItems } from '@/admin/registry/adminMenu';
import { ruleForScreen } from '@/admin/registry/screenPermissionRules';
import { useDashboardPermissions } from '@/admin/registry/useDashboardPermissions';
import type { ScreenId } from '@/controls/navigation/screenIds';
import type { PermissionId } from '@/core/permissions/permissionCatalog';

/**
 * The user's role id is padded with spaces and the role's own id is not, so every test that calls
 * this also depends on the hook trimming both ids; otherwise no role would be found.
 */
const permissionsOf = (permissions: PermissionId[]) =>
  renderHook(() =>
    useDashboardPermissions({ roleId: ' agenda ' }, [
      { id: 'agenda', nombre: 'Agenda', permissions },
    ]),
  ).result.current;

/**
 * A screen without a rule counts as open, which is why DATA_ENTRY passes with no permissions at
 * all.
 */
const isOpen = (
  screen: ScreenId,
  permissions: PermissionId[],
  { isAdminOrdenLocked = false, editingPurchaseInvoice = false } = {},
) => {
  const rule = ruleForScreen(screen, { isAdminOrdenLocked, editingPurchaseInvoice });
  return !rule || permissionsOf(permissions).passesRule(rule);
};

// 'clientes:ver_kpi' alone fails on CLIENTE_KPI because that rule wants two keys, while
// 'clientes:ver' is enough for INTELIGENCIA_CLIENTES, where one of three will do.
test.each<[PermissionId[], ScreenId, boolean, Parameters<typeof isOpen>[2]?]>([
  [['admin:full_access'], 'CLIENTE_KPI', true],
  [['clientes:ver_kpi'], 'CLIENTE_KPI', false],
  [['clientes:ver'], 'INTELIGENCIA_CLIENTES', true],
  [['clientes:ver'], 'CLIENTE_KARDEX', false],
  [['pedidos:ver'], 'ADMIN_PEDIDO_EDIT', true, { isAdminOrdenLocked: true }],
  [['pedidos:ver'], 'ADMIN_PEDIDO_EDIT', false],
  [['compras:recibir_mercancia'], 'MERCANCIA_CARGA', true, { editingPurchaseInvoice: true }],
  [['compras:recibir_mercancia'], 'MERCANCIA_CARGA', false],
  [[], 'DATA_ENTRY', true],
])('a role with %j on %s: %s', (permissions, screen, expected, state) => {
  expect(isOpen(screen, permissions, state)).toBe(expected);
});

test('a user whose role is not loaded is refused everything', () => {
  const { result } = renderHook(() => useDashboardPermissions({ roleId: 'agenda' }, []));
  expect(result.current).toMatchObject({ roleFound: false, hasFullAccess: false });
  expect(result.current.userHasAny('pedidos:ver')).toBe(false);
  // An empty list would pass `every`, so this holds only because the hook asks for the role first.
  expect(result.current.userHasAll([])).toBe(false);
});

test('the menu lists what the role may open, and never the home on the home', () => {
  const views = (current: ScreenId, permissions: PermissionId[]) =>
    visibleMenuItems(current, permissionsOf(permissions).userHasAny).map(({ view }) => view);
  expect(views('DASHBOARD', ['dashboard:ver', 'clientes:ver'])).toEqual([
    'CLIENTES_LIST',
    'LOGOUT',
  ]);
  expect(views('KPI_VIEW', ['dashboard:ver'])).toEqual(['DASHBOARD', 'LOGOUT']);
  expect(views('DASHBOARD', [])).toEqual(['LOGOUT']);
  expect(views('PEDIDOS_LIST', ['admin:full_access'])).toHaveLength(26);
});

test('each right that lists a screen in a menu opens it, and no other does', () => {
  for (const { view, permissions } of [...adminMenuItems, ...adminHomeMenuItems]) {
    const rule = ruleForScreen(view, { isAdminOrdenLocked: false, editingPurchaseInvoice: false });
    // One key of all is one of any.
    const opening = rule && 'all' in rule && rule.all.length === 1 ? { any: rule.all } : rule;
    // The view stands in both pairs so that a failure names the screen. The keys must also be in
    // the same order in the menu and in the rule, as toEqual compares arrays by position.
    expect([view, opening]).toEqual([view, view === 'LOGOUT' ? undefined : { any: permissions }]);
  }
});

test('code is fetched ahead for the screens of the menu and for the order editor', () => {
  expect(prefetchScreenIds(permissionsOf(['pedidos:ver']).userHasAny)).toEqual([
    'PEDIDOS_LIST',
    'ADMIN_PEDIDO_CREATE',
    'ADMIN_PEDIDO_EDIT',
  ]);
  expect(prefetchScreenIds(permissionsOf([]).userHasAny)).toEqual([]);
});
