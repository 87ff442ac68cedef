import { act, renderHook } from '@testing-library/react';
import { afterAll, expect, test, vi } from 'vitest';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { startLocalCloud } from '../../../local-cloud/server/startLocalCloud';

const cloud = await startLocalCloud({ access: 'open' });
afterAll(async () => {
  await terminate(db);
  await cloud.stop();
});
const { firestore, services } = cloud;
const address = { project: 'gastos', demoProject: 'gastos-demo', firestore, services };
document.body.innerHTML = `<script type="application/json" id="local-cloud">${JSON.stringify(address)}</script>`;
// The address is read when the client's modules are loaded, and the server has loaded one of them.
vi.resetModules();
const { doc, setDoc, terminate } = await import('firebase/firestore');
const { db } = await import('@/core/cloud/cloudClient');
const { useProviderContext } = await import('@/admin/dashboard/useProviderContext');
const { useDashboardPermissions } = await import('@/admin/registry/useDashboardPermissions');

const EXPENSES = {
  g1: { monto: 120_000, codigoCuentaContable: '513535', cuentaContable: 'Transporte' },
  g2: { monto: 80_000, codigoCuentaContable: '519530' },
  g3: { monto: 5_000, cuentaContable: '513535' },
};

test.each<[PermissionId[], string[]]>([
  [['gastos:ver_por_cuenta'], ['g1', 'g3']],
  [
    ['gastos:ver_por_cuenta', 'gastos:ver'],
    ['g1', 'g2', 'g3'],
  ],
])('a role with %j gets a supplier with the expenses %j', async (permissions, expected) => {
  for (const [id, expense] of Object.entries(EXPENSES)) {
    await setDoc(doc(db, 'gastos_generales', id), expense);
  }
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
});
