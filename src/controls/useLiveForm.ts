import { useState } from 'react';
import { changedFields, overtakenFields } from '@/core/documents/changedFields';
import { showWarningAlert } from '@/core/messages/alertService';

export interface LiveForm<Form extends object> {
  form: Form;
  /** What the user has changed and is not stored yet: all that a save has to write. */
  edits: Partial<Form>;
  edit(more: Partial<Form>): void;
  /** Drops the edits. */
  reset(): void;
  /**
   * Asked before a save: whether a colleague has changed one of the edited fields meanwhile. The user is then told what
   * it holds now, and the next press goes over it.
   */
  isOvertaken(): boolean;
}

interface Held<Form> {
  opening: unknown;
  edits: Partial<Form>;
  /** What was stored when the user began to change a field. */
  seen: Partial<Form>;
}

const tell = (overtaken: object) => {
  const values = Object.values(overtaken)
    .filter((value) => typeof value === 'number' || (typeof value === 'string' && value.trim()))
    .map((value) => `"${value}"`);
  const now = values.length ? ` Ahora está guardado: ${values.join(', ')}.` : '';
  showWarningAlert(
    `Otro usuario modificó lo mismo que estás cambiando.${now} Guarda de nuevo si quieres dejar tu cambio.`,
  );
};

/**
 * A form that follows its live record, but for the fields that the user has changed and that are not stored yet.
 * Another `opening`, such as another record's id, begins without edits.
 */
export function useLiveForm<Form extends object>(stored: Form, opening?: unknown): LiveForm<Form> {
  const [held, setHeld] = useState<Held<Form>>({ opening, edits: {}, seen: {} });
  const isSameOpening = Object.is(held.opening, opening);
  const edits = isSameOpening ? changedFields(held.edits, stored) : {};
  // An edit ends once it is stored; kept longer, it would undo the next change of its field.
  if (!isSameOpening || Object.keys(edits).length < Object.keys(held.edits).length) {
    setHeld({ opening, edits, seen: isSameOpening ? held.seen : {} });
  }
  return {
    form: { ...stored, ...edits },
    edits,
    edit: (more) =>
      setHeld((last) => {
        const seen = { ...last.seen };
        for (const field in more) if (!(field in last.edits)) seen[field] = stored[field];
        return { opening, edits: { ...last.edits, ...more }, seen };
      }),
    reset: () => setHeld({ opening, edits: {}, seen: {} }),
    isOvertaken() {
      const overtaken = overtakenFields(edits, held.seen, stored);
      if (Object.keys(overtaken).length === 0) return false;
      setHeld({ ...held, seen: { ...held.seen, ...overtaken } });
      tell(overtaken);
      return true;
    },
  };
}
