/*
 * Draws a labelled single-line input, text area or date-time input, controlled by the caller: what
 * is typed shows only once it comes back as the value.
 */
import { useId } from 'react';

export interface TextFieldProps {
  label: string;
  /**
   * For "datetime-local" this must be local YYYY-MM-DDTHH:MM or ""; the browser shows any other
   * text as an empty field.
   */
  value: string;
  onChange(text: string): void;
  /** "lines" is a text of several lines. */
  kind?: 'text' | 'lines' | 'datetime-local';
  placeholder?: string;
  /** Shares its row of the form with another field. */
  isHalf?: boolean;
}

export function TextField({
  label,
  value,
  onChange,
  kind = 'text',
  placeholder,
  isHalf,
}: TextFieldProps) {
  const shared = { id: useId(), value, placeholder };
  return (
    <div className={isHalf ? 'field' : 'field whole'}>
      <label htmlFor={shared.id}>{label}</label>
      {kind === 'lines' ? (
        <textarea rows={3} {...shared} onChange={({ target }) => onChange(target.value)} />
      ) : (
        <input
          className="input"
          type={kind}
          {...shared}
          onChange={({ target }) => onChange(target.value)}
        />
      )}
    </div>
  );
}
