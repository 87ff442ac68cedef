/*
 * Offers the clients or opportunities as suggestions, or a plain text field for a kind without a
 * list. The parent owns the relation: a choice goes up through `onChange` and comes back in
 * `relation`, while the text being typed stays here until the list closes.
 */
import { useState } from 'react';
import { SuggestionField } from '@/supervision/crm/controls/SuggestionField';
import { TextField } from '@/supervision/crm/controls/TextField';
import type { CrmTaskForm } from '@/supervision/tasks/taskForm';
import {
  type RelationChoice,
  type RelationSources,
  relationChoices,
  searchRelationChoices,
} from '@/supervision/tasks/taskRelations';

export interface TaskRelationFieldProps {
  relation: Pick<CrmTaskForm, 'relacionTipo' | 'relacionId' | 'relacionNombre'>;
  sources: RelationSources;
  onChange(relation: Pick<CrmTaskForm, 'relacionId' | 'relacionNombre'>): void;
}

const NO_CHOICE: RelationChoice = { id: '', name: '', detail: '' };

/** What the task is related to. Clients and opportunities come in thousands, so their list is one to search in. */
export function TaskRelationField({ relation, sources, onChange }: TaskRelationFieldProps) {
  const { relacionTipo, relacionId, relacionNombre } = relation;
  // Null means nobody is typing, so the stored name shows, or the id where there is no name. An
  // emptied field is '' and stays empty, because `??` lets '' through.
  const [typed, setTyped] = useState<string | null>(null);
  if (relacionTipo === 'NINGUNA') return null;
  const choices = relationChoices(relacionTipo, sources);
  if (!choices) {
    // The free text is stored as both id and name.
    return (
      <TextField
        label="Referencia"
        placeholder="Número, nombre o código"
        isHalf
        value={relacionNombre}
        onChange={(text) => onChange({ relacionId: text, relacionNombre: text })}
      />
    );
  }
  // Until something is typed, the list starts with the empty choice, which clears the relation by
  // sending '' for both id and name.
  return (
    <SuggestionField
      label={relacionTipo === 'CLIENTE' ? 'Cliente' : 'Oportunidad'}
      placeholder="Seleccionar"
      isHalf
      text={typed ?? (relacionNombre || relacionId)}
      findOptions={() =>
        typed
          ? searchRelationChoices(choices, typed)
          : [NO_CHOICE, ...searchRelationChoices(choices, '')]
      }
      describe={({ id, name, detail }) => ({ key: id, name: id ? name : 'Seleccionar', detail })}
      onType={setTyped}
      onClose={() => setTyped(null)}
      onChoose={({ id, name }) => onChange({ relacionId: id, relacionNombre: name })}
    />
  );
}
