/*
 * Checks which visits and orders `listsOf` assigns to a user, by running it to its end on small
 * samples and comparing the ids left, in their order.
 */
import { expect, test } from 'vitest';
import { listsOf } from '@/kpi/dashboard/grid/scopeLists';
import { runToEnd } from '@/kpi/engine/metrics/slicedMetric';
import { anOrder, aVisit } from '@/testing/sampleRecords';

test('a user has the visits that they wrote down and those that they were sent on', () => {
  const visits = [
    aVisit({ id: 'by id', usuario: 'u-paula' }),
    aVisit({ id: 'by name', usuario: 'paula rincón' }),
    aVisit({ id: 'sent', usuario: 'Diana', mercaderistaId: 'u-paula' }),
    aVisit({ id: 'of others', usuario: 'Diana', mercaderistaId: 'u-rosa' }),
  ];
  // "by name" matches although the visit has "paula rincón" in lower case.
  const paula = { kind: 'USER', id: 'u-paula', username: 'Paula Rincón', userIds: [] } as const;
  const own = runToEnd(listsOf(paula, { orders: [], visits }));
  expect(own.visits.map(({ id }) => id)).toEqual(['by id', 'by name', 'sent']);
});

test('a seller has the orders that the office gave to them, and not those that it gave away', () => {
  const orders = [
    anOrder({ id: 'given', vendedorId: 'u-diana', creadoPor: 'Carlos' }),
    anOrder({ id: 'given away', vendedorId: 'u-carlos', creadoPor: 'Diana' }),
    anOrder({ id: 'older', vendedorId: undefined, creadoPor: 'diana' }),
  ];
  // "given away" names another listed user as seller, which outweighs Diana having created it.
  // "older" has no seller id, so its creator's name decides, whatever its case.
  const userIds = ['u-diana', 'u-carlos'];
  const diana = { kind: 'USER', id: 'u-diana', username: 'Diana', userIds } as const;
  const own = runToEnd(listsOf(diana, { orders, visits: [] }));
  expect(own.orders.map(({ id }) => id)).toEqual(['given', 'older']);
});
