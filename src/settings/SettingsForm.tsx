import type { ReactNode } from 'react';
import styles from './Settings.module.css';

interface SettingsFormProps {
  onSubmit(): void;
  /** Locks every control inside. */
  busy: boolean;
  /** For a button that stands outside the form. */
  id?: string;
  className?: string;
  children: ReactNode;
}

/** Enter in any field submits; the form's own checks speak, not the browser's. */
export function SettingsForm(props: SettingsFormProps) {
  const { onSubmit, busy, id, className = 'layout-stack-lg', children } = props;
  return (
    <form
      id={id}
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        onSubmit();
      }}
    >
      <fieldset className={`${styles.fields} ${className}`} disabled={busy}>
        {children}
      </fieldset>
    </form>
  );
}
