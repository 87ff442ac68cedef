/*
 * Mounts the hook under the real provider and checks what a screen reads from it: checks by key,
 * the limits on expenses, the state before the roles are there, and the answer without a provider.
 * `ask` renders once and hands back the value; the last test mounts by itself because it has to
 * render twice.
 */
import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import {
  PermissionsProvider,
  type PermissionsProviderProps,
} from '@/core/permissions/PermissionsProvider';
import { usePermissions } from '@/core/permissions/usePermissions';

const roles = [
  { id: 'cartera ', permissions: ['clientes:ver'] },
  {
    id: 'gastos',
    permissions: ['clientes:ver', 'gastos:ver_por_cuenta', 'gastos:cuenta:Caja%20menor'],
  },
];

const ask = (props: Omit<PermissionsProviderProps, 'children'>) =>
  renderHook(usePermissions, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <PermissionsProvider {...props}>{children}</PermissionsProvider>
    ),
  }).result.current;

test('a narrow role gets what it holds', () => {
  const permissions = ask({ roleId: ' gastos ', roles });
  expect(permissions.has('clientes:ver')).toBe(true);
  expect(permissions.hasAny(['pedidos:ver', 'clientes:ver'])).toBe(true);
  expect(permissions.hasAll(['pedidos:ver', 'clientes:ver'])).toBe(false);
  expect(permissions.canAccessExpenses).toBe(true);
  expect(permissions.canViewAllExpenseAccounts).toBe(false);
  // The role has no `expenseAccounts`, so the account comes from its key
  // 'gastos:cuenta:Caja%20menor', cut after the prefix and decoded.
  expect([...permissions.allowedExpenseAccounts]).toEqual(['Caja menor']);
});

test('while the roles load every check denies, but asking for nothing passes', () => {
  const admin = [{ id: 'jefe', permissions: ['admin:full_access'] }];
  const permissions = ask({ roleId: 'jefe', roles: admin, ready: false });
  expect(permissions.has('clientes:ver')).toBe(false);
  expect(permissions.canAccessExpenses).toBe(false);
  // `every` over an empty list is true whatever `ready` says. `hasFullAccess` reads the role's own
  // list and doesn't wait for `ready` either.
  expect(permissions.hasAll([])).toBe(true);
  expect(permissions.hasFullAccess).toBe(true);
});

test('outside the provider nothing passes', () => {
  const permissions = renderHook(usePermissions).result.current;
  // A provider answers true for an empty list, so the value used without one has to refuse by
  // itself.
  expect(permissions.hasAll([])).toBe(false);
  expect(permissions.canViewAllExpenseAccounts).toBe(false);
});

test('screens that only depend on the permissions do not render again with the App', () => {
  const { result, rerender } = renderHook(usePermissions, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <PermissionsProvider roleId="gastos" roles={roles}>
        {children}
      </PermissionsProvider>
    ),
  });
  const before = result.current;
  rerender();
  // `toBe` compares identity: a new object with equal content would make React render the
  // context's consumers again.
  expect(result.current).toBe(before);
});
