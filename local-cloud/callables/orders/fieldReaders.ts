import { toFiniteNumber } from '@/core/formatting/numbers';
import { textOf } from '../../access/person';
import { type Fields, Moment, Position, type Value } from '../../contract';

export const isRecord = (value: Value | undefined): value is Fields =>
  typeof value === 'object' &&
  value !== null &&
  !Array.isArray(value) &&
  !(value instanceof Moment || value instanceof Position || value instanceof Uint8Array);

export const recordOf = (value: Value | undefined): Fields => (isRecord(value) ? value : {});

export const recordsOf = (value: Value | undefined): Fields[] =>
  Array.isArray(value) ? value.filter(isRecord) : [];

export const textsOf = (value: Value | undefined): string[] =>
  Array.isArray(value) ? value.map(textOf).filter(Boolean) : [];

/** Whole milliseconds of a stored moment; 0 without one. */
export function millisOf(value: Value | undefined): number {
  if (value instanceof Moment) return Math.floor(value.toMillis());
  return typeof value === 'string' ? new Date(value).getTime() || 0 : 0;
}

/** Units of a line, which older ones hold as `unidades` alone. */
export const unitsOnLine = ({ qty, unidades }: Fields): number => toFiniteNumber(qty ?? unidades);

function toValue(data: unknown): Value | undefined {
  if (data === null || typeof data === 'string' || typeof data === 'boolean') return data;
  if (typeof data === 'number') return Number.isFinite(data) ? data : null;
  if (Array.isArray(data)) return data.map((entry) => toValue(entry) ?? null);
  return typeof data === 'object' ? readRequest(data) : undefined;
}

/** What a client sent, as fields; anything but a record gives none. */
export function readRequest(data: unknown): Fields {
  if (typeof data !== 'object' || data === null || Array.isArray(data)) return {};
  return Object.fromEntries(
    Object.entries(data).flatMap(([name, entry]) => {
      const value = toValue(entry);
      return value === undefined ? [] : [[name, value]];
    }),
  );
}

/** The fields of these names that the record has. */
export const pick = (record: Fields, names: readonly string[]): Fields =>
  Object.fromEntries(
    names.flatMap((name): [string, Value][] => {
      const value = Object.hasOwn(record, name) ? record[name] : undefined;
      return value === undefined ? [] : [[name, value]];
    }),
  );
