/*
 * Asks the geocoding and trip services directly, with no server between, and checks the parsed
 * answers. The helper ask picks the service by the path of the address and hands it a database
 * that throws when used. The cases cover the order of stops, the steps of directions, and
 * addresses that are found or not.
 */
import { expect, test } from 'vitest';
import type { Database } from '../../contract';
import { outsideServices as geocoders } from '../geocoding';
import { outsideServices as ways } from '../trips';

const db: Database = {
  transaction() {
    throw new Error('No service of the map reads the database.');
  },
};

async function ask(address: string) {
  const url = new URL(address, 'http://local.test');
  // A path with * matches by what is left without it, and the first match wins.
  const service = [...geocoders, ...ways].find(({ path }) =>
    url.pathname.startsWith(path.replace('*', '')),
  );
  const answer = await service?.answer({ url, method: 'GET', body: '', db });
  return JSON.parse(answer?.body ?? '');
}

test('a trip goes to the nearest stop left, also when two stand on one spot, and back', async () => {
  const { trips, waypoints } = await ask('/trip/v1/driving/-75,4;-75,4.2;-75,4.1;-75,4.1');
  // Entries follow the stops as asked, and the number is the place in the trip: 4.2 is reached
  // last, as 3, after the two at 4.1.
  expect(waypoints).toEqual([0, 3, 1, 2].map((waypoint_index) => ({ waypoint_index })));
  expect(trips[0].distance).toBeCloseTo(57_821, 0);
  expect(await ask('/trip/v1/driving/-75,4;x')).toEqual({ code: 'InvalidQuery' });
});

test('directions turn once, leave out a step of no length and end at 1,500 km', async () => {
  const { legs } = await ask('/maps/directions?points=-75.24,4.43;-75.23,4.44;-75.23,4.435');
  // The first leg goes 0.01 degrees each way, about 1.1 km twice. The second runs due south for
  // 0.005 degrees, 556 m, so it has one step.
  expect(legs).toMatchObject([
    {
      distance: { text: '2,2 km' },
      duration: { text: '5 min' },
      steps: [{ maneuver: '' }, { maneuver: 'turn-right' }],
    },
    { steps: [{ distance: { text: '556 m' } }] },
  ]);
  expect((await ask('/maps/directions?points=-75,4;-3,40')).status).toBe('ZERO_RESULTS');
});

// The # is written as %23, since a bare one would end the query there.
test.each([
  ['/geocode/json?address=Carrera 4 %23 11-58, Ibagué, Tolima, Colombia', 1],
  ['/geocode/json?address=Carrera 4 %23 11-58, Neiva, Tolima, Colombia', 0],
  ['/geocode/v1/json?q=Ambala, Ibague, Tolima, Colombia', 1],
  ['/geocode/v1/json?q=Sin Barrio, Ibagué, Tolima, Colombia', 0],
])('%s', async (address, found) => {
  expect((await ask(address)).results).toHaveLength(found);
});
