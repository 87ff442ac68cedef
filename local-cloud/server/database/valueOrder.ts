// How the database orders values: first by type, then within the type.
import { textToMicros } from './time';
import type { WireValue } from './wireValues';

/** Types in their order; integers and other numbers are one. */
const rank = {
  null: 0,
  boolean: 1,
  number: 2,
  time: 3,
  text: 4,
  bytes: 5,
  reference: 6,
  position: 7,
  list: 8,
  vector: 9,
  record: 10,
};

/** A value prepared for comparisons. */
export interface Comparable {
  /**
   * Two values of equal rank have the same kind of key, which `compare` relies on: a number for
   * null, booleans, numbers and times, a string for texts, bytes and references, a list for
   * positions, lists, vectors and records.
   */
  rank: number;
  key: number | string | readonly Comparable[];
}

const text = (key: string): Comparable => ({ rank: rank.text, key });
const number = (key: number): Comparable => ({ rank: rank.number, key });

/** Paths compare segment by segment, so their separator has to come before every letter. */
export const comparablePath = (path: string): Comparable => ({
  rank: rank.reference,
  key: path.replaceAll('/', '\0'),
});

export function toComparable(value: WireValue): Comparable {
  if (value.stringValue !== undefined) return text(value.stringValue);
  if (value.integerValue !== undefined) return number(Number(value.integerValue));
  // A double may arrive as text such as "NaN" or "Infinity", which `Number` turns into the number
  // itself.
  if (value.doubleValue !== undefined) return number(Number(value.doubleValue));
  if (value.timestampValue !== undefined) {
    return { rank: rank.time, key: textToMicros(value.timestampValue) };
  }
  if (value.booleanValue !== undefined) return { rank: rank.boolean, key: +value.booleanValue };
  if (value.referenceValue !== undefined) return comparablePath(value.referenceValue);
  if (value.bytesValue !== undefined) {
    // Latin-1 gives one character per byte, from 0 to 255, so that `compareText` orders the bytes
    // as unsigned numbers.
    return { rank: rank.bytes, key: Buffer.from(value.bytesValue, 'base64').toString('latin1') };
  }
  if (value.geoPointValue) {
    const { latitude = 0, longitude = 0 } = value.geoPointValue;
    return { rank: rank.position, key: [number(latitude), number(longitude)] };
  }
  if (value.arrayValue) {
    return { rank: rank.list, key: (value.arrayValue.values ?? []).map(toComparable) };
  }
  if (value.mapValue) return toComparableRecord(value.mapValue.fields ?? {});
  return { rank: rank.null, key: 0 };
}

function toComparableRecord(fields: { [field: string]: WireValue }): Comparable {
  // A vector travels as a record with a marker field. Its length goes in front of its numbers and
  // so decides first: [9] comes before [1, 2], because 1 is less than 2.
  if (fields.__type__?.stringValue === '__vector__') {
    const numbers = fields.value?.arrayValue?.values ?? [];
    return { rank: rank.vector, key: [number(numbers.length), ...numbers.map(toComparable)] };
  }
  // Sorting makes the order in which the fields were set irrelevant. Names and values then
  // alternate in one flat list, {b: 2, a: 1} becoming a, 1, b, 2, so a name is compared before its
  // value and both before the next field.
  const names = Object.keys(fields).sort(compareText);
  return {
    rank: rank.record,
    key: names.flatMap((name) => [text(name), toComparable(fields[name] as WireValue)]),
  };
}

export const isNull = (value: Comparable) => value.rank === rank.null;
export const isNaNValue = (value: Comparable) => Number.isNaN(value.key);
export const isNumber = (value: Comparable | undefined) => value?.rank === rank.number;
/**
 * Positions, vectors and records have list keys too, but the rank keeps them out: they yield no
 * elements.
 */
export const elementsOf = (value: Comparable): readonly Comparable[] =>
  value.rank === rank.list && typeof value.key === 'object' ? value.key : [];

export function compare(a: Comparable, b: Comparable): number {
  if (a.rank !== b.rank) return a.rank - b.rank;
  if (typeof a.key === 'number' && typeof b.key === 'number') return compareNumbers(a.key, b.key);
  if (typeof a.key === 'string' && typeof b.key === 'string') return compareText(a.key, b.key);
  // Equal ranks with neither numbers nor strings leave only lists, which is what makes the casts
  // hold.
  return compareLists(a.key as readonly Comparable[], b.key as readonly Comparable[]);
}

/** NaN comes before all other numbers. */
function compareNumbers(a: number, b: number): number {
  if (a < b) return -1;
  if (a > b) return 1;
  // Reached when the numbers are equal or one is NaN. NaN against 1 gives 0 - 1 = -1, and two NaN
  // give 0.
  return a === b ? 0 : Number(Number.isNaN(b)) - Number(Number.isNaN(a));
}

function compareLists(a: readonly Comparable[], b: readonly Comparable[]): number {
  for (const [index, element] of a.entries()) {
    const other = b[index];
    if (!other) return 1;
    const order = compare(element, other);
    if (order) return order;
  }
  // All elements of `a` had an equal partner, so a shorter `a` is a prefix and comes first.
  return a.length - b.length;
}

const isSurrogate = (unit: number) => unit >= 0xd800 && unit < 0xe000;

/** The order of the UTF-8 bytes; it differs from JavaScript's where emoji meet U+E000 to U+FFFF. */
export function compareText(a: string, b: string): number {
  const length = Math.min(a.length, b.length);
  for (let index = 0; index < length; index++) {
    const x = a.charCodeAt(index);
    const y = b.charCodeAt(index);
    if (x === y) continue;
    // An emoji such as U+1F600 starts with the unit 0xD83D, below U+FF01 as a unit but above it in
    // UTF-8, so the surrogate has to win.
    if (isSurrogate(x) !== isSurrogate(y)) return isSurrogate(x) ? 1 : -1;
    return x - y;
  }
  return a.length - b.length;
}
