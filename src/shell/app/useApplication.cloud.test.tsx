/*
 * Signs in an administrator against the test project and runs the whole application hook under its
 * session provider. Once the lists have arrived, it builds the dashboard's props before and after
 * a rerender and compares them by identity.
 */
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { writeStoredSession } from '@/core/users/sessionRecord';
import { adminDashboardProps, type SignedInApplication } from '@/shell/app/homeProps';
import { ProveedorSesion } from '@/shell/app/ProveedorSesion';
import { useApplication } from '@/shell/app/useApplication';
import { signInWith } from '../../../local-cloud/testing/testProject';

afterEach(cleanup);

test('without news the dashboard gets the very same values, so that no screen draws itself again', async () => {
  const ana = await signInWith(['admin:full_access'], { roleId: 'administrador' });
  writeStoredSession({ user: ana.id, role: 'admin', roleId: 'administrador' }, false);
  const app = renderHook(useApplication, { wrapper: ProveedorSesion });
  // Comparing earlier would mix in changes that come from arriving data.
  await waitFor(() => {
    expect(app.result.current.datos.awaitedLists.orders).toBe(false);
    expect(app.result.current.datos.adminUsers).toHaveLength(1);
  });

  // Created once, outside `props`, because functions made anew on each call would count as changed
  // values.
  const frame = { goBackAdmin() {}, mobileHeaderMenuOpen: false, onCloseMobileHeaderMenu() {} };
  const props = (): Record<string, unknown> => ({
    ...adminDashboardProps(app.result.current as SignedInApplication, frame),
  });
  // The last lists may still be on their way.
  await waitFor(() => {
    // Each retry takes a fresh pair, so a list that arrives between two attempts can't spoil the
    // next one.
    const before = props();
    app.rerender();
    const after = props();
    expect(Object.keys(before).filter((name) => before[name] !== after[name])).toEqual([]);
  });
});
