/*
 * Checks the policy functions on plain role lists and the accounting rights derived from keys. The
 * first part covers who holds a key, with legacy and current forms standing for each other, and
 * the answers when the role or the list is missing. The rest covers which expense accounts a role
 * is limited to, and how narrow, wide and legacy keys open accounting sections.
 */
import { describe, expect, test } from 'vitest';
import { getAccountingCapabilities } from '@/core/permissions/accountingCapabilities';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  getAllowedExpenseAccounts,
  isExpenseAccountRestricted,
  isSuperAdminRole,
  roleHasAnyPermission,
  roleHasPermission,
  roleIdHasAnyPermission,
} from '@/core/permissions/permissionPolicy';

const roles = [
  { id: 'jefe', permissions: ['admin:full_access'] },
  { id: 'viejo', permissions: ['facturacion_electronica:revisar'] },
  { id: 'nuevo', permissions: ['buzon:revisar'] },
  { id: 'vacio' },
];

test.each<[string, PermissionId, boolean]>([
  ['jefe', 'pedidos:anular', true],
  ['viejo', 'buzon:revisar', true],
  ['nuevo', 'facturacion_electronica:revisar', true],
  ['nuevo', 'buzon:limpiar', false],
  ['vacio', 'buzon:revisar', false],
  ['Jefe', 'pedidos:anular', false],
])('%s asks for %s: %s', (roleId, id, expected) => {
  expect(roleHasPermission(roleId, id, roles)).toBe(expected);
  // Among these roles 'compras:pagar' passes for 'jefe' alone, so for the others the result rests
  // on the key under test.
  expect(roleHasAnyPermission(roleId, ['compras:pagar', id], roles)).toBe(expected);
});

test('a role that is not known yet holds nothing', () => {
  expect(roleIdHasAnyPermission('jefe', ['pedidos:ver'], undefined)).toBe(false);
  expect(roleIdHasAnyPermission('', ['pedidos:ver'], roles)).toBe(false);
  // Full access doesn't help with an empty list: no key is asked for, so none can pass.
  expect(roleHasAnyPermission('jefe', [], roles)).toBe(false);
  expect(isSuperAdminRole('jefe', roles)).toBe(true);
});

// Not restricted doesn't mean allowed: 'clientes:ver' gives false here although it shows no
// expenses at all.
describe('expenses of some accounts', () => {
  test.each([
    [['gastos:ver_por_cuenta'], true],
    [['gastos:ver_por_cuenta', 'gastos:ver'], false],
    [['gastos:ver_por_cuenta', 'admin:full_access'], false],
    [['clientes:ver'], false],
  ])('%j restricts: %s', (ids, expected) => {
    expect(isExpenseAccountRestricted(ids)).toBe(expected);
  });

  // Filled-in `expenseAccounts` win, trimmed and without blanks or repeats, and the account keys
  // are then ignored. A list of blanks counts as empty and falls back to the keys. '50%' can't be
  // decoded, so its raw text is kept.
  test.each([
    [{ expenseAccounts: [' 513535', '513535', ''], permissions: ['gastos:cuenta:1'] }, ['513535']],
    [{ expenseAccounts: [' '], permissions: ['gastos:cuenta:Caja%20menor'] }, ['Caja menor']],
    [{ permissions: ['gastos:cuenta:50%', 'gastos:ver'] }, ['50%']],
    [{}, []],
  ])('%j', (role, expected) => {
    expect(getAllowedExpenseAccounts({ id: 'r', ...role })).toEqual(expected);
  });
});

describe('accounting', () => {
  // Names of all flags that are true, sections first and then rights, each in the order in which
  // the result declares them; the expected lists depend on that order.
  const open = (...ids: PermissionId[]) => {
    const { sections, ...rights } = getAccountingCapabilities(ids);
    const openOnes = (record: object) =>
      Object.entries(record).flatMap(([name, isOpen]) => (isOpen ? [name] : []));
    return [...openOnes(sections), ...openOnes(rights)];
  };

  test('a right to write opens no section, and so not the module', () => {
    expect(open('contabilidad:crear_borradores')).toEqual([
      'canCreateManualJournals',
      'canReprocessOperations',
      'canReconcileHistory',
    ]);
  });

  test('one section opens the module', () => {
    expect(open('contabilidad:ver_control')).toEqual(['CONTROL', 'canAccessModule']);
    expect(open('facturas_venta_electronicas:ver')).toEqual([
      'ELECTRONICA',
      'canAccessModule',
      'canViewElectronicInvoices',
      'canViewElectronicSupports',
    ]);
    // Seven sections and `canAccessModule`; ELECTRONICA stays closed.
    expect(open('contabilidad:ver')).toHaveLength(8);
  });

  test('older and wider keys count', () => {
    expect(open('facturas_venta_electronicas:configurar')).toEqual([
      'canConfigureElectronicResolutions',
    ]);
    expect(open('contabilidad:configurar')).toHaveLength(4);
    // Eight sections and the fifteen flags beside them, `canAccessModule` included. A new flag
    // changes this sum.
    expect(open('admin:full_access')).toHaveLength(8 + 15);
  });
});
