/*
 * Collects a new general goal and passes it to the parent when the form is sent. The entries live
 * in one draft that starts from the plan. Typed numbers go through `typeIntoGoal`, which returns
 * the next draft, and `buildGeneralGoal` makes the finished goal from it.
 */
import { type FormEvent, useState } from 'react';
import { NumberField } from '@/controls/NumberField';
import type { RetoAsignado } from '@/offers/goals/generalGoals';
import {
  buildGeneralGoal,
  firstGoalDraft,
  type GoalNumberField,
  typeIntoGoal,
} from '@/offers/goals/goalDraft';
import type { Oferta } from '@/offers/record/oferta';
import styles from './GeneralGoalsEditor.module.css';

interface NewGoalFormProps {
  plan: Oferta;
  onAdd(goal: RetoAsignado): void;
}

/**
 * Each entry ties a draft field to its label and placeholder, in the order on screen.
 */
const NUMBER_FIELDS: readonly [field: GoalNumberField, label: string, placeholder: string][] = [
  ['clients', 'Impacto / Clientes', 'Opcional'],
  ['goal', 'Meta Global', '0'],
  ['days', 'Días Hábiles', 'Ej: 24'],
  ['quota', 'Cuota Diaria', '0'],
];

export function NewGoalForm({ plan, onAdd }: NewGoalFormProps) {
  // The function form builds the first draft at mounting only; a later change of `plan` leaves
  // what has been typed.
  const [draft, setDraft] = useState(() => firstGoalDraft(plan));
  const add = (event: FormEvent) => {
    // Without this the browser would send the form itself and reload the page.
    event.preventDefault();
    // An empty or zero goal adds nothing, the same condition that disables the button.
    if (draft.goal) onAdd(buildGeneralGoal(draft));
  };

  // The number fields hand over the whole draft, not just their own value, so `typeIntoGoal` can
  // take the other entries into account. The comparison in the select narrows its free string to
  // the two kinds a draft allows.
  return (
    <form className={styles.form} onSubmit={add} noValidate>
      <h3>Nuevo Objetivo Global</h3>
      <label className="field">
        <span>Tipo de Meta</span>
        <select
          value={draft.kind}
          onChange={({ target }) =>
            setDraft({ ...draft, kind: target.value === 'VALOR' ? 'VALOR' : 'UNIDADES' })
          }
        >
          <option value="UNIDADES">Unidades</option>
          <option value="VALOR">Valor ($)</option>
        </select>
      </label>
      {NUMBER_FIELDS.map(([field, label, placeholder]) => (
        <label key={field} className="field">
          <span>{label}</span>
          <NumberField
            className={field === 'goal' ? `input ${styles.goal}` : 'input'}
            kind="decimals"
            placeholder={placeholder}
            value={draft[field]}
            onChange={(number) => setDraft(typeIntoGoal(draft, field, number))}
          />
        </label>
      ))}
      <button type="submit" className="btn secondary" disabled={!draft.goal}>
        AGREGAR
      </button>
    </form>
  );
}
