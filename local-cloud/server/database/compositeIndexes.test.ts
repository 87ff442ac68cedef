/*
 * Checks which composite index a query is said to need, and which given index is accepted for it.
 * Small helpers build queries in wire form from short names, and both tables hand them to
 * `missingIndex`: the first with no index at hand, the second with one that may or may not fit.
 */
import { expect, test } from 'vitest';
import { type CompositeIndex, missingIndex } from './compositeIndexes';
import type { StructuredQuery, WireFilter } from './query';

/** "-c" descends. */
const toField = (name: string) => ({
  fieldPath: name.replace('-', ''),
  order: name.startsWith('-') ? ('DESCENDING' as const) : ('ASCENDING' as const),
});
const filter = (fieldPath: string, op: string): WireFilter => ({
  fieldFilter: { op, field: { fieldPath }, value: { integerValue: '1' } },
});
const isA = filter('a', 'EQUAL');
const isB = filter('b', 'EQUAL');
/**
 * A range, unlike the comparisons with certain values around it.
 */
const fromC = filter('c', 'GREATER_THAN');
const holds = filter('tags', 'ARRAY_CONTAINS');

/**
 * The document's name always closes the order, and must never show up among the fields of the
 * needed index.
 */
const asking = (filters: WireFilter[], ...order: string[]): StructuredQuery => ({
  from: [{ collectionId: 'q' }],
  where: { compositeFilter: { op: 'AND', filters } },
  orderBy: [...order, '__name__'].map((name) => {
    const { fieldPath, order: direction } = toField(name);
    return { field: { fieldPath }, direction };
  }),
});

// Each row holds a title, the fields of the needed index or null, the query and the summed fields.
// Sought values come first, then orders, then ranges by name, then sums: filters on c, a and b,
// with c a range, need "a b c".
test.each<[string, string | null, StructuredQuery, string[]?]>([
  ['certain values alone', null, asking([isA, isB, holds])],
  ['a range in its own order', null, asking([fromC], '-c')],
  ['a sum of everything', null, asking([]), ['m']],
  ['an order beside a value', 'a -c', asking([isA], '-c')],
  ['an order beside what a list holds', 'tags -c', asking([holds], '-c')],
  ['a range beside values, without an order', 'a b c', asking([fromC, isA, isB])],
  ['two ranges', 'c d', asking([filter('d', 'NOT_EQUAL'), fromC])],
  ['two orders', 'c -d', asking([], 'c', '-d')],
  ['a sum beside a value', 'a m', asking([isA]), ['m']],
  ['a sum beside a range', 'a c m', asking([isA, fromC]), ['m']],
])('the index that is needed by %s', (_, needed, query, summed) => {
  const missing = missingIndex([], query, summed);
  const names = missing?.fields.map(
    ({ fieldPath, order }) => (order === 'DESCENDING' ? '-' : '') + fieldPath,
  );
  expect(names?.join(' ') ?? null).toBe(needed);
  // The index that is asked for must also satisfy the query, or adding it would not help.
  if (missing) expect(missingIndex([missing], query, summed)).toBeNull();
});

// The two sought fields may change places, so "b a -c" serves as well as "a b -c". A wrong
// direction, a sought field after the order, a missing or an extra field, or another collection
// makes the index useless for this query.
test.each([
  ['q', 'b a -c', true],
  ['q', 'a b c', false],
  ['q', 'a -c b', false],
  ['q', 'a -c', false],
  ['q', 'a b -c d', false],
  ['other', 'a b -c', false],
])('two values, newest first, by the index of %s by %s: %s', (collectionGroup, by, serves) => {
  const fields = by.split(' ').map(toField);
  const index: CompositeIndex = { collectionGroup, queryScope: 'COLLECTION', fields };
  expect(missingIndex([index], asking([isA, isB], '-c')) === null).toBe(serves);
});
