import { isSameValue } from '@/core/documents/isSameValue';

/** The fields of `edited` whose content differs from that in `stored`: what a form has to write. */
export function changedFields<T extends object>(edited: T, stored: Partial<T> = {}): Partial<T> {
  const changed: Partial<T> = {};
  for (const field in edited) {
    if (!isSameValue(edited[field], stored[field])) changed[field] = edited[field];
  }
  return changed;
}

/** Of the fields in `edits`, those that hold neither what their user saw there nor what they are to hold. */
export function overtakenFields<T extends object>(
  edits: Partial<T>,
  seen: Partial<T>,
  stored: Partial<T>,
): Partial<T> {
  const overtaken: Partial<T> = {};
  for (const field in changedFields(edits, stored)) {
    if (!isSameValue(stored[field], seen[field])) overtaken[field] = stored[field];
  }
  return overtaken;
}

/** A colleague has changed the same meanwhile; the message is for the user. */
export class OvertakenError extends Error {
  constructor() {
    super('Otro usuario modificó lo mismo que estás cambiando. Ábrelo de nuevo antes de guardar.');
  }
}

/**
 * What a save writes over `stored`: the fields that its user has changed since `seen` was opened. Throws an
 * `OvertakenError` where a colleague has changed one of the same fields.
 */
export function ownChanges<T extends object>(
  edited: T,
  seen: Partial<T>,
  stored: Partial<T>,
): Partial<T> {
  const own = changedFields(edited, seen);
  if (Object.keys(overtakenFields(own, seen, stored)).length > 0) throw new OvertakenError();
  return own;
}
