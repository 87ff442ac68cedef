import { Timestamp } from 'firebase/firestore';
import { expect, test } from 'vitest';
import { createRecordReader, listOf, mapOf, orNull, recordOf } from '@/core/documents/fieldKinds';

const line = recordOf({ sku: 'text' });
const read = createRecordReader({
  name: 'text',
  total: 'number',
  active: 'flag',
  at: 'moment',
  day: 'day',
  lines: listOf(line),
  parts: orNull(listOf(line)),
  tags: listOf('text'),
  costs: mapOf('number'),
  main: line,
});

test.each([
  { name: 'Ana', total: 5, active: true, at: Timestamp.now(), lines: [{ sku: 'A' }], other: [{}] },
  { name: null, total: '1200', active: 'false', at: { seconds: 5 }, parts: null, costs: { A: 1 } },
  { total: Number.NaN, at: '2024-05-01', tags: [''], main: {} },
])('a sound record is the same object: %#', (stored) => {
  expect(read(stored)).toBe(stored);
});

test.each([
  ['a number for a text', { name: 12, tags: [7, 'a'] }, { name: '12', tags: ['7', 'a'] }],
  ['records for plain values', { name: {}, total: [1], active: {}, at: { a: 1 } }, {}],
  ['a timestamp for a text or record', { name: Timestamp.now(), main: Timestamp.now() }, {}],
  [
    'a timestamp for a day',
    { day: Timestamp.fromDate(new Date(2024, 5, 5, 20)) },
    { day: '2024-06-05' },
  ],
  ['no lists', { lines: 'x', tags: null, parts: {} }, { lines: [], tags: [], parts: [] }],
  [
    'entries that are no records',
    { lines: [{ sku: 'A' }, null, 3, [], { sku: 4 }] },
    { lines: [{ sku: 'A' }, { sku: '4' }] },
  ],
  ['one damaged value of a map', { costs: { A: {}, B: 2 } }, { costs: { B: 2 } }],
  ['no record at all', 'x', {}],
])('%s', (_, stored, expected) => {
  const before = JSON.stringify(stored);
  expect(read(stored)).toStrictEqual(expected);
  expect(JSON.stringify(stored)).toBe(before);
});

test('fallbacks stand in for what is absent, null or damaged, and for nothing else', () => {
  const readNamed = createRecordReader<{ name: string }>({ name: 'text' }, { name: 'Sin nombre' });
  const names = [{}, { name: null }, { name: [] }, { name: '' }].map((r) => readNamed(r).name);
  expect(names).toEqual(['Sin nombre', 'Sin nombre', 'Sin nombre', '']);
});
