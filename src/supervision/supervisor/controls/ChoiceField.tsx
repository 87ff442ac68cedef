import type { ReactNode } from 'react';
import styles from './supervisorControls.module.css';

export interface ChoiceFieldProps<T> {
  label: string;
  /** `tone` fills the chosen button; it is dark without one. */
  options: readonly { value: T; label: string; tone?: string }[];
  value: T | null;
  onChange(value: T): void;
  /** Beside the buttons. */
  children?: ReactNode;
}

export const ONE_TO_FIVE = [1, 2, 3, 4, 5].map((value) => ({ value, label: String(value) }));

/** A few buttons, of which one stays pressed. */
export function ChoiceField<T>({ label, options, value, onChange, children }: ChoiceFieldProps<T>) {
  return (
    <fieldset className="field whole">
      <legend>{label}</legend>
      <div className={styles.choices}>
        {options.map((option) => (
          <button
            key={option.label}
            type="button"
            aria-pressed={option.value === value}
            style={{ '--tone': option.tone }}
            onClick={() => onChange(option.value)}
          >
            {option.label}
          </button>
        ))}
        {children}
      </div>
    </fieldset>
  );
}
