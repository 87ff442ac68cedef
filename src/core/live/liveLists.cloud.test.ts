import { afterAll, expect, test, vi } from 'vitest';
import { startLocalCloud } from '../../../local-cloud/server/startLocalCloud';

const cloud = await startLocalCloud({ access: 'open' });
afterAll(async () => {
  await terminate(db);
  await cloud.stop();
});
const { firestore, services } = cloud;
const address = { project: 'listas', demoProject: '', firestore, services };
document.body.innerHTML = `<script type="application/json" id="local-cloud">${JSON.stringify(address)}</script>`;
// The address is read when the client's modules are loaded, and the server has loaded one of them.
vi.resetModules();
const { collection, doc, setDoc, terminate, Timestamp, writeBatch } = await import(
  'firebase/firestore'
);
const { db } = await import('@/core/cloud/cloudClient');
const { subscribeDeliveryManifests, subscribeGeneralExpensesByManifests } = await import(
  '@/core/live/financeLiveLists'
);
const { getCachedQueryRows, loadCachedQuery, longRange } = await import(
  '@/core/live/cachedQueries'
);

test('two screens follow one list of manifests, newest first', async () => {
  await setDoc(doc(db, 'manifiestos_entrega/a'), { fecha: '2026-06-09' });
  await setDoc(doc(db, 'manifiestos_entrega/b'), {
    fecha: Timestamp.fromDate(new Date(2026, 5, 10)),
  });
  const [first, second] = [vi.fn(), vi.fn()];
  const leaveFirst = subscribeDeliveryManifests(first);
  const leaveSecond = subscribeDeliveryManifests(second);
  const ids = () => second.mock.lastCall?.[0].map(({ id }: { id: string }) => id);
  await vi.waitFor(() => expect(ids()).toEqual(['b', 'a']));

  await setDoc(doc(db, 'manifiestos_entrega/c'), { fecha: '2026-06-11' });
  await vi.waitFor(() => expect(ids()).toEqual(['c', 'b', 'a']));
  expect(first.mock.lastCall?.[0]).toBe(second.mock.lastCall?.[0]);
  leaveFirst();
  leaveSecond();
});

test('expenses are watched for the manifests that are named', async () => {
  await setDoc(doc(db, 'gastos_generales/g1'), { manifiestoId: 'M1' });
  await setDoc(doc(db, 'gastos_generales/g2'), { manifiestoId: 'M2' });
  await setDoc(doc(db, 'gastos_generales/g3'), { manifiestoId: 'M3' });
  const onData = vi.fn();
  const leave = subscribeGeneralExpensesByManifests([' M2', 'M1', 'M2', ''], onData);
  await vi.waitFor(() =>
    expect(onData.mock.lastCall?.[0]).toMatchObject([{ id: 'g1' }, { id: 'g2' }]),
  );
  leave();
  subscribeGeneralExpensesByManifests([' '], onData)();
  expect(onData).toHaveBeenLastCalledWith([]);
});

test('a range is read from the server once in two minutes, however many ask for it', async () => {
  const rows = collection(db, 'registros_rastreo');
  await setDoc(doc(rows, 'r1'), { n: 1 });
  const [first, second, later, forced] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  await Promise.all([
    loadCachedQuery('tracking', rows, { onRows: first }),
    loadCachedQuery('tracking', rows, { onRows: second }),
  ]);
  expect(first.mock.lastCall?.[0]).toEqual([{ id: 'r1', n: 1 }]);
  expect(first.mock.lastCall?.[0]).toBe(second.mock.lastCall?.[0]);

  await setDoc(doc(rows, 'r1'), { n: 2 });
  await loadCachedQuery('tracking', rows, { onRows: later });
  expect(later.mock.calls).toEqual([[[{ id: 'r1', n: 1 }]]]);
  await loadCachedQuery('tracking', rows, { onRows: forced, maxAgeMs: 0 });
  expect(forced.mock.calls).toEqual([[[{ id: 'r1', n: 1 }]], [[{ id: 'r1', n: 2 }]]]);
  expect(getCachedQueryRows('tracking')).toEqual([{ id: 'r1', n: 2 }]);
});

test('a long range comes whole and newest first, also where a page ends among equal times', async () => {
  const batch = writeBatch(db);
  const write = (id: string, fecha: Date) => batch.set(doc(db, 'inventoryLogs', id), { fecha });
  for (let n = 0; n < 1100; n++) write(`m${n}`, new Date(2026, 2, 10));
  write('last', new Date(2026, 2, 11, 23, 59, 59, 999));
  write('before', new Date(2026, 2, 9, 23, 59));
  write('after', new Date(2026, 2, 12));
  await batch.commit();

  const rows = await longRange('inventoryLogs', 'fecha', '2026-03-10', '2026-03-11')();
  expect(rows).toHaveLength(1101);
  expect(rows[0]).toEqual({ id: 'last', fecha: expect.any(Timestamp) });
});
