import { useState } from 'react';
import { changedFields } from '@/core/documents/changedFields';

/** A form that follows its live record, but for the fields that the user has changed and that are not stored yet. */
export function useLiveForm<Form extends object>(stored: Form) {
  const [held, setHeld] = useState<Partial<Form>>({});
  const edits = changedFields(held, stored);
  // An edit ends once it is stored; kept longer, it would undo the next change of its field.
  if (Object.keys(edits).length < Object.keys(held).length) setHeld(edits);
  return {
    form: { ...stored, ...edits },
    edits,
    edit: (more: Partial<Form>) => setHeld({ ...edits, ...more }),
  };
}
