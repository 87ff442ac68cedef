/*
 * Checks that `useRouteStart` stays blocked after a start until the list of assigned manifests is
 * replaced.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useRouteStart } from '@/deliverer/route/useRouteStart';

vi.mock('@/dispatch/manifests/manifestServices', () => ({ iniciarManifiesto: async () => true }));

test('no second run can be started while the load after a start has brought nothing', async () => {
  const home = {
    userId: 'u-1',
    canRegister: true,
    assignedManifests: [],
    // Resolves without changing the list, as a load that brought nothing.
    loadDelivererPanel: async () => {},
  };
  const { result, rerender } = renderHook(useRouteStart, { initialProps: home });
  await act(async () => result.current.startRoute('run-1'));
  expect(result.current.isStarting).toBe(true);

  // The new array is just as empty, but it is another object, and that identity is what ends the
  // block.
  rerender({ ...home, assignedManifests: [] });
  expect(result.current.isStarting).toBe(false);
});
