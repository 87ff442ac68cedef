/*
 * Runs exclusion sessions against a local Firestore and checks what is finally stored for the
 * user. Each test starts with a cloud list of A and B, another user's entry and an empty device,
 * then switches SKUs, cuts the network or removes the user's entry.
 */
import { disableNetwork, enableNetwork, setLogLevel } from 'firebase/firestore';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { alertModalRef } from '@/core/messages/alertService';
import { openExclusionSession } from '@/intelligence/inventory-health/exclusions/exclusionSession';
import {
  normalizeExclusionUserKey,
  writeDeviceExclusions,
} from '@/intelligence/inventory-health/exclusions/strategyExclusions';
import { layOut, leave, signInWith, stored } from '../../../../local-cloud/testing/testProject';

setLogLevel('silent');

const PATH = 'configuracion/estrategiaExclusiones';
/**
 * Becomes "U-17_B": upper case, with the dot replaced.
 */
const USER = normalizeExclusionUserKey({ id: 'u-17.b' });
const show = vi.fn();

/**
 * Polls because writes arrive later, and checks that the other user's list survives.
 */
const expectStored = (mine: string[]) =>
  expect.poll(async () => (await stored(PATH))?.byUser).toEqual({ OTHER: ['X'], 'U-17_B': mine });

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  alertModalRef.current = { show: show.mockClear(), confirm: vi.fn() };
  await layOut({ [PATH]: { byUser: { OTHER: ['X'], 'U-17_B': ['A', 'B'] } } });
  await signInWith(['inventario:ver']);
  writeDeviceExclusions(USER, new Set());
});
afterEach(leave);

test('switches made before the list has come go on top of it, also when the screen is left at once', async () => {
  const session = openExclusionSession(USER, 'ana', () => {});
  session.toggle('C');
  // Closing doesn't wait out the delay; it saves at once, after the cloud list has been read.
  session.close();
  await expectStored(['A', 'B', 'C']);
});

test('without the cloud it warns once, and a new device replaces nothing', async () => {
  await disableNetwork(db);
  const session = openExclusionSession(USER, 'ana', () => {});
  session.toggle('C');
  await expect.poll(() => show.mock.calls.length).toBe(1);
  await enableNetwork(db);
  // The failed read was forgotten, so this switch reads again, and C is still among the switches
  // laid over A and B.
  session.toggle('D');
  await expectStored(['A', 'B', 'C', 'D']);
  expect(show).toHaveBeenCalledOnce();
});

test("a user without an entry gets the device's list", async () => {
  await layOut({ [PATH]: { byUser: { OTHER: ['X'] } } });
  // No switch is needed here: a device list that isn't empty is sent once the cloud reports no
  // entry.
  writeDeviceExclusions(USER, new Set(['E']));
  openExclusionSession(USER, 'ana', () => {});
  await expectStored(['E']);
});
