import { useId } from 'react';

/** A text is its own value, shown with blanks for its underscores. */
export type SelectOption = string | { id: string; name: string };

interface SelectFieldProps {
  label: string;
  value: string;
  options: readonly SelectOption[];
  /** How a value shows that is none of the options. */
  unlistedName?: string;
  onChange(value: string): void;
}

export function SelectField({ label, value, options, unlistedName, onChange }: SelectFieldProps) {
  const fieldId = useId();
  const choices = options.map((option) =>
    typeof option === 'string' ? { id: option, name: option.replaceAll('_', ' ') } : option,
  );
  return (
    <div className="field">
      <label htmlFor={fieldId}>{label}</label>
      <select id={fieldId} value={value} onChange={(event) => onChange(event.target.value)}>
        {choices.some(({ id }) => id === value) ? null : (
          <option value={value} disabled>
            {unlistedName || value}
          </option>
        )}
        {choices.map(({ id, name }) => (
          <option key={id} value={id}>
            {name}
          </option>
        ))}
      </select>
    </div>
  );
}
