/*
 * Joins a label, an input and an optional hint through one generated id, and passes on the typed
 * text instead of the event. Other input props can replace autoComplete, but not the onChange that
 * stands last.
 */
import { type ComponentProps, useId } from 'react';

interface TextFieldProps extends Omit<ComponentProps<'input'>, 'onChange'> {
  label: string;
  hint?: string;
  onChange(text: string): void;
}

export function TextField({ label, hint, onChange, className = '', ...input }: TextFieldProps) {
  const id = useId();
  return (
    <div className="field">
      <label htmlFor={id}>{label}</label>
      <input
        id={id}
        className={`input ${className}`}
        autoComplete="off"
        aria-describedby={hint ? `${id}-hint` : undefined}
        {...input}
        onChange={(event) => onChange(event.target.value)}
      />
      {hint ? <small id={`${id}-hint`}>{hint}</small> : null}
    </div>
  );
}
