/*
 * Carries out one write of a commit on the pending documents, or throws a `Refusal`. The
 * conditions in `currentDocument` are checked first against the document as `pending` holds it; a
 * deletion or an update follows. An update builds its fields in two stages: the mask lays sent
 * fields over the stored ones, then the transforms work on that result in their order. One moment,
 * `pending.at`, serves as update time and as server value.
 */
import { Refusal } from '../refusal';
import type { PendingChanges } from './documentStore';
import { fieldAt, splitFieldPath, withFieldAt } from './fieldPaths';
import { microsToText, textToMicros } from './time';
import { compare, isNumber, toComparable } from './valueOrder';
import { toWireNumber, type WireFields, type WireValue } from './wireValues';

interface Transform {
  fieldPath: string;
  setToServerValue?: string;
  increment?: WireValue;
  maximum?: WireValue;
  minimum?: WireValue;
  appendMissingElements?: { values?: WireValue[] };
  removeAllFromArray?: { values?: WireValue[] };
}

/** One change as the SDK sends it; names are full resource names. */
export interface WireWrite {
  update?: { name: string; fields?: WireFields };
  delete?: string;
  /** A document that a transaction read without writing it. */
  verify?: string;
  /** Only these fields change; those that `update` lacks are removed. Without a mask the document is replaced. */
  updateMask?: { fieldPaths?: string[] };
  updateTransforms?: Transform[];
  currentDocument?: { exists?: boolean; updateTime?: string };
}

interface WriteResult {
  updateTime?: string;
  transformResults?: WireValue[];
}

export const documentNameOf = (write: WireWrite): string =>
  write.update?.name ?? write.delete ?? write.verify ?? '';

/** Does one write inside a transaction, or refuses it. */
export function applyWrite(pending: PendingChanges, path: string, write: WireWrite): WriteResult {
  const stored = pending.get(path);
  const { exists, updateTime } = write.currentDocument ?? {};
  const name = documentNameOf(write);
  if (exists === true && !stored) {
    throw new Refusal('NOT_FOUND', `No document to update: ${name}`);
  }
  if (exists === false && stored) {
    throw new Refusal('ALREADY_EXISTS', `Document already exists: ${name}`);
  }
  // A missing document gives `undefined` here, which equals no time, so a write that names an
  // update time is refused for it too.
  if (updateTime && stored?.updated !== textToMicros(updateTime)) {
    throw new Refusal('ABORTED', `The document changed in the meantime: ${name}`);
  }
  if (write.delete) pending.delete(path);
  // A deletion and a bare `verify` end here with an empty result; for `verify` the checks above
  // are the whole work.
  if (!write.update) return {};

  const now = microsToText(pending.at);
  let fields = write.update.fields ?? {};
  if (write.updateMask) {
    const sent = fields;
    // With a mask the stored document is the base. Stored {a: 1, b: 2}, sent {a: 5} and the mask
    // [a, b] give {a: 5}, since `b` isn't among the sent fields.
    fields = stored?.readFields() ?? {};
    for (const fieldPath of write.updateMask.fieldPaths ?? []) {
      const names = splitFieldPath(fieldPath);
      fields = withFieldAt(fields, names, fieldAt(sent, names));
    }
  }
  const transformResults: WireValue[] = [];
  for (const transform of write.updateTransforms ?? []) {
    const names = splitFieldPath(transform.fieldPath);
    const value = transformed(transform, fieldAt(fields, names), now);
    // The next transform reads what this one left: two increments of 1 on a field with 3 give 4,
    // then 5.
    fields = withFieldAt(fields, names, value);
    // A changed array is answered with null, yet keeps its entry, so results and transforms match
    // by position.
    transformResults.push(value.arrayValue ? { nullValue: null } : value);
  }
  pending.set(path, fields);
  return { updateTime: now, ...(transformResults.length && { transformResults }) };
}

function transformed(transform: Transform, old: WireValue | undefined, now: string): WireValue {
  if (transform.setToServerValue) return { timestampValue: now };
  const { appendMissingElements, removeAllFromArray } = transform;
  if (appendMissingElements || removeAllFromArray) {
    return { arrayValue: { values: changedElements(transform, old?.arrayValue?.values ?? []) } };
  }
  const operand = transform.increment ?? transform.maximum ?? transform.minimum;
  if (!operand) throw new Refusal('INVALID_ARGUMENT', 'Unknown transformation of a field.');
  const current = old && toComparable(old);
  // Without a number to start from the operand becomes the value: an increment of 5 on a text or a
  // missing field gives 5.
  if (!old || !current || !isNumber(current)) return operand;
  if (transform.increment) return sum(old, operand);
  const order = compare(current, toComparable(operand));
  // On a tie the stored value stays. With 7 stored and 4 as operand, `maximum` keeps 7 and
  // `minimum` takes 4.
  return (transform.maximum ? order >= 0 : order <= 0) ? old : operand;
}

function changedElements(
  { appendMissingElements, removeAllFromArray }: Transform,
  old: readonly WireValue[],
): WireValue[] {
  const isIn = (list: readonly WireValue[], value: WireValue) =>
    list.some((element) => compare(toComparable(element), toComparable(value)) === 0);
  if (removeAllFromArray) {
    return old.filter((element) => !isIn(removeAllFromArray.values ?? [], element));
  }
  const elements = [...old];
  for (const value of appendMissingElements?.values ?? []) {
    // Looks in the growing list, so a value sent twice is added once; duplicates already stored
    // stay.
    if (!isIn(elements, value)) elements.push(value);
  }
  return elements;
}

/** Two integers give an integer, anything else a floating-point number. */
function sum(a: WireValue, b: WireValue): WireValue {
  const total = Number(a.integerValue ?? a.doubleValue) + Number(b.integerValue ?? b.doubleValue);
  const bothIntegers = a.integerValue !== undefined && b.integerValue !== undefined;
  return bothIntegers ? toWireNumber(total) : { doubleValue: total };
}
