import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useProviderContext } from '@/admin/dashboard/useProviderContext';
import { useDashboardPermissions } from '@/admin/registry/useDashboardPermissions';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { layOut, signInWith } from '../../../local-cloud/testing/testProject';

test.each<[PermissionId[], string[]]>([
  [['gastos:ver_por_cuenta'], ['g1', 'g3']],
  [
    ['gastos:ver_por_cuenta', 'gastos:ver'],
    ['g1', 'g2', 'g3'],
  ],
])('a role with %j gets a supplier with the expenses %j', async (permissions, expected) => {
  await layOut({
    'gastos_generales/g1': { monto: 120_000, codigoCuentaContable: '513535' },
    'gastos_generales/g2': { monto: 80_000, codigoCuentaContable: '519530' },
    'gastos_generales/g3': { monto: 5_000, cuentaContable: '513535' },
  });
  await signInWith(permissions);
  const role = { id: 'cartera', nombre: 'Cartera', permissions, expenseAccounts: ['513535'] };
  const navigate = vi.fn(async () => {});
  const { result } = renderHook(() =>
    useProviderContext(useDashboardPermissions({ roleId: 'cartera' }, [role]), navigate),
  );
  await act(() => result.current.onViewProviderExpenses({ id: 'P-1', codigo: 'P-1', nombre: ' ' }));
  const { nombre, gastos } = result.current.providerContext ?? { gastos: [] };
  expect(nombre).toBe('Proveedor');
  expect(gastos.map(({ id }) => id).sort()).toEqual(expected);
  expect(navigate).toHaveBeenCalledExactlyOnceWith('PROVEEDOR_KPI');

  // From the list of a month's expenses it is the same whole history.
  await act(() => result.current.onViewProvider('Proveedor'));
  expect(result.current.providerContext?.gastos).toEqual(gastos);
});
