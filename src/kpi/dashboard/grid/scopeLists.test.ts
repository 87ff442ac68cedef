import { expect, test } from 'vitest';
import { listsOf } from '@/kpi/dashboard/grid/scopeLists';
import { runToEnd } from '@/kpi/engine/metrics/slicedMetric';
import { aVisit } from '@/testing/sampleRecords';

test('a user has the visits that they wrote down and those that they were sent on', () => {
  const visits = [
    aVisit({ id: 'by id', usuario: 'u-paula' }),
    aVisit({ id: 'by name', usuario: 'paula rincón' }),
    aVisit({ id: 'sent', usuario: 'Diana', mercaderistaId: 'u-paula' }),
    aVisit({ id: 'of others', usuario: 'Diana', mercaderistaId: 'u-rosa' }),
  ];
  const paula = { kind: 'USER', id: 'u-paula', username: 'Paula Rincón' } as const;
  const own = runToEnd(listsOf(paula, { orders: [], visits }));
  expect(own.visits.map(({ id }) => id)).toEqual(['by id', 'by name', 'sent']);
});
