// Values as the SDK sends them, such as {"integerValue":"3"}, and their plain form for callables and access rules.
import { type Fields, Moment, Position, type Value } from '../../contract';
import { microsToText, textToMicros } from './time';

/** Exactly one of these is there. */
export interface WireValue {
  nullValue?: null | 'NULL_VALUE';
  booleanValue?: boolean;
  /**
   * Text keeps the digits of a 64-bit integer that a number could not hold exactly.
   */
  integerValue?: string | number;
  doubleValue?: number | string;
  timestampValue?: string;
  stringValue?: string;
  bytesValue?: string;
  referenceValue?: string;
  geoPointValue?: { latitude?: number; longitude?: number };
  arrayValue?: { values?: WireValue[] };
  mapValue?: { fields?: WireFields };
}

export type WireFields = { [field: string]: WireValue };

/**
 * Scalars are compared with undefined because "", 0 and false are values too. Null has no branch
 * of its own and falls through to the end. A reference becomes its plain path, and a vector an
 * ordinary record.
 */
export function toValue(wire: WireValue): Value {
  if (wire.stringValue !== undefined) return wire.stringValue;
  if (wire.integerValue !== undefined) return Number(wire.integerValue);
  if (wire.doubleValue !== undefined) return Number(wire.doubleValue);
  if (wire.booleanValue !== undefined) return wire.booleanValue;
  if (wire.timestampValue !== undefined) return new Moment(textToMicros(wire.timestampValue));
  if (wire.arrayValue) return (wire.arrayValue.values ?? []).map(toValue);
  if (wire.mapValue) return toFields(wire.mapValue.fields ?? {});
  if (wire.bytesValue !== undefined) return new Uint8Array(Buffer.from(wire.bytesValue, 'base64'));
  if (wire.geoPointValue) {
    return new Position(wire.geoPointValue.latitude ?? 0, wire.geoPointValue.longitude ?? 0);
  }
  if (wire.referenceValue !== undefined) return wire.referenceValue;
  return null;
}

export const toFields = (wire: WireFields): Fields =>
  Object.fromEntries(Object.entries(wire).map(([name, value]) => [name, toValue(value)]));

/** Takes a `Date` and the SDK's timestamps as well, for data that doesn't come from the database. */
export function toWire(value: unknown): WireValue {
  if (value === null) return { nullValue: null };
  if (typeof value === 'string') return { stringValue: value };
  if (typeof value === 'boolean') return { booleanValue: value };
  if (typeof value === 'number') return toWireNumber(value);
  // `microsToText` pads the fraction as a whole number, so parts of a microsecond have to go
  // first.
  if (value instanceof Moment) return { timestampValue: microsToText(Math.floor(value.micros)) };
  if (value instanceof Date) return { timestampValue: microsToText(value.getTime() * 1000) };
  // This has to come before the general object branch, which would store the timestamp as a record
  // of its own properties.
  if (isTimestamp(value)) return toWire(value.toDate());
  if (value instanceof Position) {
    return { geoPointValue: { latitude: value.latitude, longitude: value.longitude } };
  }
  if (value instanceof Uint8Array) return { bytesValue: Buffer.from(value).toString('base64') };
  if (Array.isArray(value)) return { arrayValue: { values: value.map(toWireElement) } };
  if (typeof value === 'object') return { mapValue: { fields: toWireFields(value) } };
  // Undefined, functions, symbols and bigints end here. `toWireFields` drops an undefined field
  // beforehand, but an undefined element of a list does throw.
  throw new Error(`A ${typeof value} cannot be stored.`);
}

const isTimestamp = (value: unknown): value is { toDate(): Date } =>
  typeof value === 'object' && value !== null && 'toDate' in value;

function toWireElement(value: unknown): WireValue {
  // Only direct nesting is refused; a list within a record within a list passes, since the record
  // goes through `toWire`.
  if (Array.isArray(value)) throw new Error('A list directly inside a list cannot be stored.');
  return toWire(value);
}

/**
 * 3 becomes {"integerValue":"3"}, while 1.5 and 2 ** 53 become doubles. Minus zero is a double as
 * well, because its text "0" would lose the sign. NaN and the infinities go as text, since JSON
 * would turn them into null.
 */
export function toWireNumber(value: number): WireValue {
  if (Number.isSafeInteger(value) && !Object.is(value, -0)) return { integerValue: String(value) };
  return { doubleValue: Number.isFinite(value) ? value : String(value) };
}

/** Fields that are undefined are left out. */
export function toWireFields(fields: object): WireFields {
  const wire: WireFields = {};
  for (const [name, value] of Object.entries(fields)) {
    if (value !== undefined) wire[name] = toWire(value);
  }
  return wire;
}

/** Bytes for which the real service counts a value. */
export function sizeOf({
  stringValue,
  bytesValue,
  arrayValue,
  mapValue,
  ...simple
}: WireValue): number {
  // Counts UTF-8 bytes rather than characters: "é" takes 2 + 1 = 3.
  if (stringValue !== undefined) return Buffer.byteLength(stringValue) + 1;
  if (bytesValue !== undefined) return Buffer.byteLength(bytesValue, 'base64');
  // Lists and records are the sum of their contents, and each field adds its name and one byte:
  // {a: "hi"} is 1 + 1 + 3 = 5.
  const inside = mapValue
    ? Object.entries(mapValue.fields ?? {}).map(
        ([name, value]) => Buffer.byteLength(name) + 1 + sizeOf(value),
      )
    : arrayValue?.values?.map(sizeOf);
  if (inside) return inside.reduce((total, size) => total + size, 0);
  // The test is for the key's presence, as the value of `nullValue` may itself be null. Integers,
  // doubles and times count 8.
  return 'booleanValue' in simple || 'nullValue' in simple ? 1 : 8;
}
