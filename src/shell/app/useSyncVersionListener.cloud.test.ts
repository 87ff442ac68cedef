/*
 * Publishes versions in the test project's cloud and counts how often the listener asks for an
 * update check, which is replaced here by a mock.
 */
import { cleanup, renderHook } from '@testing-library/react';
import { afterAll, expect, test, vi } from 'vitest';
import { useSyncVersionListener } from '@/shell/app/useSyncVersionListener';
import { layOut } from '../../../local-cloud/testing/testProject';

afterAll(cleanup);

const publish = async (version: number | string, forceUpdate: boolean) => {
  await layOut({ 'appConfig/syncVersion': { version, forceUpdate } });
  // The listener stores the version before it asks for the check, in the same synchronous run, so
  // the count is settled once the stored value shows.
  await expect.poll(() => localStorage.getItem('app_sync_version')).toBe(String(version));
};

test('only a forced change of a version that the device knew asks for the update', async () => {
  const check = vi.fn();
  window.requestSolvaneUpdateCheck = check;
  renderHook(useSyncVersionListener);

  await publish(7, true);
  await publish(8, false);
  expect(check).not.toHaveBeenCalled();
  await publish(9, true);
  expect(check).toHaveBeenCalledTimes(1);
  // The same version as text instead of a number: both become "9", so this forced publication adds
  // no call.
  await layOut({ 'appConfig/syncVersion': { version: '9', forceUpdate: true } });
  await publish(10, true);
  expect(check).toHaveBeenCalledTimes(2);
});
