import { renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useAssignedRole } from '@/shell/session/useAssignedRole';
import {
  addPerson,
  layOut,
  removeDocuments,
  signInAs,
} from '../../../local-cloud/testing/testProject';

test('the role that was refused without an identity arrives with it, and follows its document', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const ana = await addPerson(['ventas:ver'], { roleId: 'ventas_norte' });
  const { result } = renderHook(() => useAssignedRole({ idRol: 'ventas_norte', habilitado: true }));
  await waitFor(() => expect(log).toHaveBeenCalled());
  expect(result.current).toEqual({ rolAsignado: null, resuelto: true, eliminado: false });

  await signInAs(ana);
  await waitFor(() =>
    expect(result.current.rolAsignado).toMatchObject({ permissions: ['ventas:ver'] }),
  );
  await layOut({ 'roles/ventas_norte': { nombre: 'Norte', permissions: [] } });
  await waitFor(() =>
    expect(result.current.rolAsignado).toMatchObject({ nombre: 'Norte', permissions: [] }),
  );
  await removeDocuments('roles/ventas_norte');
  await waitFor(() =>
    expect(result.current).toEqual({ rolAsignado: null, resuelto: true, eliminado: true }),
  );
});
