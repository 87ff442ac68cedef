import type { ReactNode } from 'react';
import { useAction } from '@/controls/useAction';
import styles from './tasks.module.css';

export interface LineFormProps {
  label: string;
  placeholder?: string;
  submitLabel: string;
  /** Only to be read: there is no button then. */
  disabled?: boolean;
  text: string;
  onType(text: string): void;
  onSubmit(text: string): Promise<unknown>;
  /** Further buttons. */
  children?: ReactNode;
}

/** One line of text with the button that sends it; Enter sends it too, and one send runs at a time. */
export function LineForm({
  label,
  placeholder,
  submitLabel,
  disabled,
  text,
  onType,
  onSubmit,
  children,
}: LineFormProps) {
  const sending = useAction();
  return (
    <form
      className={styles.lineForm}
      onSubmit={(event) => {
        event.preventDefault();
        sending.run(() => onSubmit(text));
      }}
    >
      <input
        className="input"
        aria-label={label}
        placeholder={placeholder}
        disabled={disabled}
        value={text}
        onChange={({ target }) => onType(target.value)}
      />
      {!disabled && (
        <button className="btn small secondary" type="submit" disabled={sending.isBusy}>
          {submitLabel}
        </button>
      )}
      {children}
    </form>
  );
}
