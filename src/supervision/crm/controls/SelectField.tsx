import { useId } from 'react';

export interface SelectFieldProps<Id extends string> {
  label: string;
  value: Id;
  /** A plain text is its own label. */
  options: readonly (Id | { id: Id; label: string })[];
  onChange(id: Id): void;
  /** Shares its row of the form with another field. */
  isHalf?: boolean;
}

export function SelectField<Id extends string>({
  label,
  value,
  options,
  onChange,
  isHalf,
}: SelectFieldProps<Id>) {
  const id = useId();
  const entries = options.map((option) =>
    typeof option === 'string' ? { id: option, label: option } : option,
  );
  return (
    <div className={isHalf ? 'field' : 'field whole'}>
      <label htmlFor={id}>{label}</label>
      <select
        id={id}
        value={value}
        onChange={({ target }) =>
          onChange(entries.find((entry) => entry.id === target.value)?.id ?? value)
        }
      >
        {entries.map((entry) => (
          <option key={entry.id} value={entry.id}>
            {entry.label}
          </option>
        ))}
        {/* A stored value that the list lacks must not read as its first entry. */}
        {!entries.some((entry) => entry.id === value) && <option>{value}</option>}
      </select>
    </div>
  );
}
