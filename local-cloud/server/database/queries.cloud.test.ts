import {
  average,
  collection,
  count,
  getAggregateFromServer,
  getCountFromServer,
  getDocsFromServer,
  sum,
} from 'firebase/firestore';
import {
  and,
  collectionGroup,
  deleteDoc,
  doc,
  documentId,
  endAt,
  endBefore,
  getCount,
  getDoc,
  getDocs,
  limit,
  limitToLast,
  or,
  orderBy,
  collection as plainCollection,
  type QueryConstraint,
  query,
  setDoc,
  startAfter,
  startAt,
  where,
} from 'firebase/firestore/lite';
import { afterAll, expect, test } from 'vitest';
import { openSdk } from '../../testing/sdkClient';
import { startLocalCloud } from '../startLocalCloud';

const cloud = await startLocalCloud({
  access: 'open',
  callables: {},
  outside: [],
  indexes: [
    {
      collectionGroup: 'q',
      queryScope: 'COLLECTION',
      fields: [
        { fieldPath: 't', order: 'ASCENDING' },
        { fieldPath: 'n', order: 'DESCENDING' },
      ],
    },
  ],
});
const sdk = openSdk(cloud, 'queries');
afterAll(async () => {
  await sdk.close();
  await cloud.stop();
});

cloud.project('queries').layOut([
  { path: 'q/a', fields: { n: 1, t: 'x', tags: ['r', 's'] } },
  { path: 'q/b', fields: { n: 2, t: 'y', tags: ['s'] } },
  { path: 'q/c', fields: { n: 3, t: 'x' } },
  { path: 'q/d', fields: { n: 2.5, t: null } },
  { path: 'q/e', fields: { n: '2', t: 'z', tags: [] } },
  { path: 'q/f', fields: { t: 'ñ' } },
  { path: 'otro/1/q/g', fields: { n: 9 } },
  { path: 'emoji/1', fields: { t: '\uE000' } },
  { path: 'emoji/2', fields: { t: '😀' } },
]);
const b = await getDoc(doc(sdk.plainDb, 'q/b'));

// The small client shows the server's own answer; the full one would filter and order it again.
test.each<[string, string, QueryConstraint[]]>([
  ['all, by id', 'abcdef', []],
  ['equal', 'ac', [where('t', '==', 'x')]],
  ['not equal leaves out null and missing fields', 'bef', [where('t', '!=', 'x')]],
  ['less compares numbers with numbers only', 'abd', [where('n', '<', 3)]],
  ['a range', 'bdc', [where('n', '>', 1), where('n', '<=', 3)]],
  ['in', 'ace', [where('t', 'in', ['x', 'z'])]],
  ['not in', 'bf', [where('t', 'not-in', ['x', 'z'])]],
  ['a list contains', 'ab', [where('tags', 'array-contains', 's')]],
  ['a list contains any', 'ab', [where('tags', 'array-contains-any', ['r', 's'])]],
  ['null', 'd', [where('t', '==', null)]],
  ['ids', 'ac', [where(documentId(), 'in', ['c', 'a', 'nadie'])]],
  ['an order leaves out what lacks the field', 'abdce', [orderBy('n')]],
  ['backwards, ties by id', 'febcad', [orderBy('t', 'desc')]],
  ['two orders', 'dcabe', [orderBy('t'), orderBy('n', 'desc')]],
  ['the first', 'ab', [orderBy('n'), limit(2)]],
  ['the last', 'ce', [orderBy('n'), limitToLast(2)]],
  ['after a value', 'dce', [orderBy('n'), startAfter(2)]],
  ['from one value to before another', 'bd', [orderBy('n'), startAt(2), endBefore(3)]],
  ['up to a value', 'abdc', [orderBy('n'), endAt(3)]],
  ['the page after a document', 'd', [orderBy('n'), startAfter(b), limit(1)]],
])('%s', async (_, ids, constraints) => {
  const asked = query(plainCollection(sdk.plainDb, 'q'), ...constraints);
  expect((await getDocs(asked)).docs.map(({ id }) => id).join('')).toBe(ids);
  expect((await getCount(asked)).data().count).toBe(ids.length);
});

test('alternatives, collections below documents, and texts in the order of their bytes', async () => {
  const idsOf = async (asked: Parameters<typeof getDocs>[0]) =>
    (await getDocs(asked)).docs.map(({ id }) => id).join('');
  const either = or(where('t', '==', 'z'), and(where('t', '==', 'x'), where('n', '==', 3)));
  expect(await idsOf(query(plainCollection(sdk.plainDb, 'q'), either))).toBe('ce');
  expect(await idsOf(query(collectionGroup(sdk.plainDb, 'q'), where('n', '>', 2)))).toBe('dcg');
  expect(await idsOf(query(plainCollection(sdk.plainDb, 'emoji'), orderBy('t')))).toBe('12');
});

test('pages in the order of the ids follow what is added and deleted between them', async () => {
  const paged = plainCollection(sdk.plainDb, 'paged');
  const page = async (...more: QueryConstraint[]) =>
    (await getDocs(query(paged, orderBy(documentId()), ...more, limit(2)))).docs
      .map(({ id }) => id)
      .join('');
  for (const id of 'ebgad') await setDoc(doc(paged, id), { isOpen: id !== 'e' });
  expect(await page()).toBe('ab');
  await setDoc(doc(paged, 'c'), { isOpen: true });
  expect(await page(startAfter('b'))).toBe('cd');
  await deleteDoc(doc(paged, 'd'));
  expect(await page(startAfter('d'))).toBe('eg');
  expect(await page(where('isOpen', '==', true), startAt('c'))).toBe('cg');
  expect(await page(startAfter('g'))).toBe('');
});

test('sums and averages pass over what is no number, and a count beside them over what lacks the field', async () => {
  const all = collection(sdk.db, 'q');
  const asked = { total: sum('n'), mean: average('n'), counted: count() };
  const figures = await getAggregateFromServer(all, asked);
  expect(figures.data()).toEqual({ total: 8.5, mean: 2.125, counted: 5 });
  expect((await getCountFromServer(all)).data().count).toBe(6);
  expect((await getDocsFromServer(all)).size).toBe(6);
});

test('a list of more values than the service takes is refused', async () => {
  const ids = Array.from({ length: 31 }, (_, index) => String(index));
  const asked = query(plainCollection(sdk.plainDb, 'q'), where('t', 'in', ids));
  await expect(getDocs(asked)).rejects.toThrow('up to 30');
});
