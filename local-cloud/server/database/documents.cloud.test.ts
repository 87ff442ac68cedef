import {
  arrayRemove,
  arrayUnion,
  collection,
  deleteField,
  doc,
  FieldPath,
  getDoc,
  getDocFromServer,
  getDocsFromServer,
  increment,
  runTransaction,
  serverTimestamp,
  setDoc,
  Timestamp,
  updateDoc,
  writeBatch,
} from 'firebase/firestore';
import * as lite from 'firebase/firestore/lite';
import { afterAll, expect, test } from 'vitest';
import { openSdk } from '../../testing/sdkClient';
import { startLocalCloud } from '../startLocalCloud';

const cloud = await startLocalCloud({ access: 'open', callables: {}, outside: [] });
const [ana, luis] = [openSdk(cloud, 'documents'), openSdk(cloud, 'documents')];
afterAll(async () => {
  await Promise.all([ana.close(), luis.close()]);
  await cloud.stop();
});

const codeOf = (work: Promise<unknown>) =>
  work.then(
    () => 'done',
    ({ code }) => code,
  );

test('changes of single fields leave the same document on the server as in the client', async () => {
  const order = doc(ana.db, 'pedidos/7/lineas/1');
  await setDoc(order, {
    nombre: 'Piñón 😀',
    total: 10,
    viejo: 1,
    dir: { calle: 'Mayor', cp: '03001' },
    'con.punto': 1,
    tags: ['a', 'b'],
    cuando: new Date(-1),
    nada: null,
    media: 0.5,
  });
  await updateDoc(order, {
    total: increment(2.5),
    viejo: deleteField(),
    'dir.cp': '28001',
    tags: arrayUnion('b', 'c'),
  });
  await updateDoc(order, new FieldPath('con.punto'), 2);
  await updateDoc(order, { tags: arrayRemove('a'), sello: serverTimestamp() });
  await setDoc(order, { dir: { piso: 3, calle: deleteField() } }, { merge: true });

  const local = (await getDoc(order)).data();
  const { sello, ...rest } =
    (await lite.getDoc(lite.doc(ana.plainDb, 'pedidos/7/lineas/1'))).data() ?? {};
  expect(rest).toEqual({
    nombre: 'Piñón 😀',
    total: 12.5,
    dir: { cp: '28001', piso: 3 },
    'con.punto': 2,
    tags: ['b', 'c'],
    cuando: Timestamp.fromMillis(-1),
    nada: null,
    media: 0.5,
  });
  expect(local).toEqual({ ...rest, sello });
  expect(Math.abs(sello.toMillis() - Date.now())).toBeLessThan(5000);
});

test('a refused batch writes nothing, and what was written after it still arrives', async () => {
  const { db } = ana;
  const batch = writeBatch(db)
    .set(doc(db, 'lote/1'), { n: 1 })
    .delete(doc(db, 'lote/ausente'))
    .update(doc(db, 'lote/ausente'), { n: 1 });
  const refused = codeOf(batch.commit());
  const next = setDoc(doc(db, 'lote/2'), { n: increment(1) });
  expect(await refused).toBe('not-found');
  await next;
  const found = await getDocsFromServer(collection(db, 'lote'));
  expect(found.docs.map((one) => [one.id, one.data()])).toEqual([['2', { n: 1 }]]);
});

test('a transaction starts again when somebody else wrote in between', async () => {
  const stock = doc(ana.db, 'productos/a');
  await setDoc(stock, { n: 1 });
  let tries = 0;
  await runTransaction(ana.db, async (transaction) => {
    const before = await transaction.get(stock);
    if (++tries === 1) await updateDoc(doc(luis.db, 'productos/a'), { n: 100 });
    transaction.update(stock, { n: before.data()?.n + 1 });
  });
  expect([tries, (await getDocFromServer(stock)).data()]).toEqual([2, { n: 101 }]);
});

test('several at once lose no change', async () => {
  const counter = doc(ana.db, 'productos/contador');
  const counted = await Promise.all(
    [ana, luis, ana].map(({ db }) =>
      codeOf(
        runTransaction(db, async (transaction) => {
          const before = await transaction.get(doc(db, 'productos/contador'));
          transaction.set(before.ref, { n: (before.data()?.n ?? 0) + 1 });
        }),
      ),
    ),
  );
  const done = counted.filter((code) => code === 'done').length;
  expect((await getDocFromServer(counter)).data()).toEqual({ n: done });
});

test("an operation's transaction is seen at once, or not at all when it fails", async () => {
  const { database } = cloud.project('documents');
  database.transaction((tx) => {
    tx.set('clientes/1', { nombre: 'Ana', zona: { id: 'z1', dias: [1] }, visto: tx.now });
    tx.merge('clientes/1', { zona: { dias: [2] } });
    tx.update('clientes/1', { 'zona.id': undefined, nombre: 'Ana María' });
    expect(tx.find('clientes', { where: [['nombre', '==', 'Ana María']] })).toHaveLength(1);
  });
  expect(() =>
    database.transaction((tx) => {
      tx.delete('clientes/1');
      tx.update('clientes/1', { nombre: '' });
    }),
  ).toThrow('clientes/1');
  const { visto, ...rest } = (await getDocFromServer(doc(ana.db, 'clientes/1'))).data() ?? {};
  expect(rest).toEqual({ nombre: 'Ana María', zona: { dias: [2] } });
  expect(visto).toBeInstanceOf(Timestamp);
});

test('a document larger than a mebibyte is refused, however it is written', async () => {
  const half = 'ñ'.repeat(2 ** 18 - 100);
  const large = doc(ana.db, 'notas/larga');
  expect(await codeOf(setDoc(large, { texto: half }))).toBe('done');
  expect(await codeOf(updateDoc(large, { otro: half }))).toBe('done');
  expect(await codeOf(updateDoc(large, { lista: [{ texto: 'x'.repeat(500) }] }))).toBe(
    'invalid-argument',
  );
  expect((await getDocFromServer(large)).get('lista')).toBeUndefined();
});
