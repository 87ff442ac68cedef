import { Refusal } from '../refusal';
import type { WireFields, WireValue } from './wireValues';

/** Splits a path such as  dir.cp  or  a.`odd.key`.c  into its names. */
export function splitFieldPath(path: string): string[] {
  const names = path.includes('`')
    ? [...path.matchAll(/`((?:[^`\\]|\\.)*)`|[^.`]+/g)].map(
        ([whole, quoted]) => quoted?.replace(/\\(.)/g, '$1') ?? whole,
      )
    : path.split('.');
  for (const name of names) {
    if (!name || (/^__.*__$/.test(name) && name !== '__name__')) {
      throw new Refusal('INVALID_ARGUMENT', `"${path}" names no field.`);
    }
  }
  return names;
}

export function fieldAt(fields: WireFields, names: readonly string[]): WireValue | undefined {
  let inside: WireFields | undefined = fields;
  let value: WireValue | undefined;
  for (const name of names) {
    if (!inside || !Object.hasOwn(inside, name)) return undefined;
    value = inside[name];
    inside = value?.mapValue?.fields;
  }
  return value;
}

/** A copy of the fields with the value at the path replaced, or removed when the value is undefined. */
export function withFieldAt(
  fields: WireFields,
  [name = '', ...rest]: readonly string[],
  value: WireValue | undefined,
): WireFields {
  const copy = { ...fields };
  const old = Object.hasOwn(fields, name) ? fields[name] : undefined;
  if (rest.length && (value || old?.mapValue)) {
    copy[name] = { mapValue: { fields: withFieldAt(old?.mapValue?.fields ?? {}, rest, value) } };
  } else if (!rest.length) {
    if (value) copy[name] = value;
    else delete copy[name];
  }
  return copy;
}
