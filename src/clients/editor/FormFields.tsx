import type { HTMLInputTypeAttribute, InputHTMLAttributes } from 'react';
import type { FieldBinding } from '@/clients/editor/useClientEditor';

const labelText = (label: string, { isRequired }: FieldBinding) =>
  isRequired ? `${label} *` : label;

export function TextField({
  label,
  field,
  type = 'text',
  inputMode,
  placeholder,
  readOnly = false,
}: {
  label: string;
  field: FieldBinding;
  type?: HTMLInputTypeAttribute;
  inputMode?: InputHTMLAttributes<HTMLInputElement>['inputMode'];
  placeholder?: string;
  readOnly?: boolean;
}) {
  return (
    <label className="field">
      <span>{labelText(label, field)}</span>
      <input
        className="input"
        type={type}
        inputMode={inputMode}
        placeholder={placeholder}
        autoComplete="off"
        readOnly={readOnly}
        required={field.isRequired}
        aria-invalid={field.isInvalid}
        value={field.value}
        onChange={(event) => field.onChange(event.target.value)}
      />
    </label>
  );
}

export interface Choice {
  value: string;
  label: string;
}

const isSame = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase();

/** The choice that a stored value means: its letter case may differ, and some records hold the name for the id. */
const findChoice = (choices: readonly Choice[], stored: string) =>
  choices.find(({ value }) => value === stored) ??
  choices.find(({ value, label }) => isSame(value, stored) || isSame(label, stored));

/** A stored value that the list lacks stands in it as an entry of its own. */
export function ChoiceField({
  label,
  field,
  choices,
  whenEmpty,
  hasEmptyChoice = true,
  disabled = false,
}: {
  label: string;
  field: FieldBinding;
  choices: readonly Choice[];
  /** After a refusal: where the choices come from that nobody has made yet. */
  whenEmpty?: string;
  hasEmptyChoice?: boolean;
  disabled?: boolean;
}) {
  const chosen = findChoice(choices, field.value);
  return (
    <label className="field">
      <span>{labelText(label, field)}</span>
      <select
        disabled={disabled}
        required={field.isRequired}
        aria-invalid={field.isInvalid}
        value={chosen?.value ?? field.value}
        onChange={(event) => field.onChange(event.target.value)}
      >
        {hasEmptyChoice && <option value="">-- Seleccionar --</option>}
        {field.value && !chosen && <option value={field.value}>{field.value}</option>}
        {choices.map(({ value, label }) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
      </select>
      {field.isInvalid && !choices.length && whenEmpty && <small>{whenEmpty}</small>}
    </label>
  );
}
