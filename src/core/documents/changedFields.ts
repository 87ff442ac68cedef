import { isSameValue } from '@/core/documents/isSameValue';

/** The fields of `edited` whose content differs from that in `stored`: what a form has to write. */
export function changedFields<T extends object>(edited: T, stored: Partial<T> = {}): Partial<T> {
  const changed: Partial<T> = {};
  for (const field in edited) {
    if (!isSameValue(edited[field], stored[field])) changed[field] = edited[field];
  }
  return changed;
}
