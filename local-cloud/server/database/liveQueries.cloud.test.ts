import {
  collection,
  collectionGroup,
  deleteDoc,
  disableNetwork,
  doc,
  enableNetwork,
  getAggregateFromServer,
  getDocFromServer,
  limit,
  onSnapshot,
  orderBy,
  type Query,
  query,
  setDoc,
  sum,
  where,
} from 'firebase/firestore';
import { httpsCallable } from 'firebase/functions';
import { afterAll, expect, test, vi } from 'vitest';
import type { AccessCheck, Callable } from '../../contract';
import { openSdk } from '../../testing/sdkClient';
import { startLocalCloud } from '../startLocalCloud';

/** Only documents without a secret may be read, and "abierta" as a whole. */
const access: AccessCheck = {
  readsWhole: (path) => path === 'abierta',
  allows: ({ action, before }) => action !== 'read' || before?.secreto !== true,
  allowsFile: () => false,
};
/** An operation that asks for something without its index, too. */
const seek: Callable = ({ db }) =>
  db.transaction((tx) =>
    tx.find('abierta', { where: [['t', '==', 'x']], orderBy: [['n', 'asc']] }),
  );
const cloud = await startLocalCloud({
  access,
  callables: { seek },
  outside: [],
  isControlled: true,
});
const [ana, luis] = [openSdk(cloud, 'live'), openSdk(cloud, 'live')];
afterAll(async () => {
  await Promise.all([ana.close(), luis.close()]);
  await cloud.stop();
});
const { documents, failures } = cloud.project('live');

/** Every state that a live query shows, as "a1 b2", without what only the own client knows. */
function follow(asked: Query): string[] {
  const states: string[] = [];
  onSnapshot(
    asked,
    { includeMetadataChanges: true },
    ({ docs, metadata }) => {
      const state = docs.map((one) => one.id + one.data().n).join(' ');
      if (!metadata.fromCache && states.at(-1) !== state) states.push(state);
    },
    ({ code }) => states.push(code),
  );
  return states;
}
const last = (states: string[], state: string) =>
  vi.waitFor(() => expect(states.at(-1)).toBe(state));

test('a limited window takes in and lets go of what others write', async () => {
  const window = query(collection(ana.db, 'abierta'), where('n', '<', 10), orderBy('n'), limit(2));
  const states = follow(window);
  await last(states, '');
  const write = (id: string, n: number) => setDoc(doc(luis.db, 'abierta', id), { n });
  await write('x', 5);
  await last(states, 'x5');
  await write('y', 6);
  await write('z', 1);
  await last(states, 'z1 x5');
  await write('z', 11);
  await last(states, 'x5 y6');
  await deleteDoc(doc(luis.db, 'abierta/x'));
  await last(states, 'y6');
});

test('what becomes closed while somebody listens ends the listening and is never shown', async () => {
  const write = (path: string, n: number, secreto = false) =>
    setDoc(doc(luis.db, path), { n, secreto });
  await write('ventana/a', 1);
  await write('ventana/b', 2, true);
  const named: unknown[] = [];
  onSnapshot(
    doc(ana.db, 'ventana/nueva'),
    (one) => named.push(one.data()),
    ({ code }) => named.push(code),
  );
  const window = follow(query(collection(ana.db, 'ventana'), orderBy('n'), limit(1)));
  const group = follow(collectionGroup(ana.db, 'tardia'));
  await vi.waitFor(() => expect(named).toEqual([undefined]));
  await last(window, 'a1');
  await last(group, '');

  await deleteDoc(doc(luis.db, 'ventana/a'));
  await write('ventana/nueva', 9, true);
  await write('otra/1/tardia/x', 1, true);
  await last(window, 'permission-denied');
  await last(group, 'permission-denied');
  expect(named).toEqual([undefined, 'permission-denied']);
  expect([window, group]).toEqual([
    ['a1', 'permission-denied'],
    ['', 'permission-denied'],
  ]);
});

test('who comes back hears only of what changed, also of what left or was deleted', async () => {
  for (const id of ['a', 'b', 'c', 'd'])
    await setDoc(doc(luis.db, 'abierta/1/vuelta', id), { n: 1 });
  const path = 'abierta/1/vuelta';
  const states = follow(query(collection(ana.db, path), where('n', '<', 5)));
  await last(states, 'a1 b1 c1 d1');
  await disableNetwork(ana.db);
  await setDoc(doc(luis.db, path, 'a'), { n: 2 });
  await setDoc(doc(luis.db, path, 'b'), { n: 9 });
  await deleteDoc(doc(luis.db, path, 'c'));
  await enableNetwork(ana.db);
  await last(states, 'd1 a2');
});

test('a query that finds something forbidden is refused, at once or when it comes in', async () => {
  documents.layOut([{ path: 'mixta/1', fields: { n: { integerValue: '1' } } }]);
  const states = follow(collection(ana.db, 'mixta'));
  await last(states, '11');
  await setDoc(doc(luis.db, 'mixta/2'), { n: 2, secreto: true });
  await last(states, 'permission-denied');
  await last(follow(collection(luis.db, 'mixta')), 'permission-denied');
  await last(follow(query(collection(luis.db, 'mixta'), where('n', '==', 1))), '11');
  await expect(getDocFromServer(doc(ana.db, 'mixta/2'))).rejects.toMatchObject({
    code: 'permission-denied',
  });
});

test('a query without its index is refused, whoever asks it, and told of once', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const ofX = query(collection(ana.db, 'abierta'), where('t', '==', 'x'));
  await last(follow(query(ofX, orderBy('n'))), 'failed-precondition');
  const refusal = { message: expect.stringContaining('The query requires an index') };
  await expect(getAggregateFromServer(ofX, { total: sum('n') })).rejects.toMatchObject(refusal);
  await expect(httpsCallable(ana.functions, 'seek')()).rejects.toMatchObject(refusal);
  expect(warn).toHaveBeenCalledOnce();
  warn.mockRestore();
});

test('a write whose answer got lost comes again, and the client goes on', async () => {
  failures?.plan({ call: 'write', path: 'abierta/perdida', how: 'loseAnswer' });
  await setDoc(doc(ana.db, 'abierta/perdida'), { n: 1 });
  await setDoc(doc(ana.db, 'abierta/siguiente'), { n: 2 });
  const writes = failures?.calls.filter(({ paths }) => paths.includes('abierta/perdida'));
  expect(writes).toHaveLength(2);
  expect(documents.get('abierta/siguiente')).not.toBeNull();
});

test('what is written while the server is away arrives when it is back', async () => {
  const control = (operation: string) =>
    fetch(`${cloud.services}/control/live/${operation}`, { method: 'POST' });
  const seen = follow(query(collection(luis.db, 'abierta'), where('n', '==', 77)));
  await last(seen, '');
  await control('goAway');
  const written = setDoc(doc(ana.db, 'abierta/lejos'), { n: 77 });
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(documents.get('abierta/lejos')).toBeNull();
  await control('comeBack');
  globalThis.dispatchEvent(new Event('online'));
  await written;
  await last(seen, 'lejos77');
});
