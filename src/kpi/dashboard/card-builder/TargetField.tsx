import { useId } from 'react';
import styles from '@/kpi/dashboard/builder/builder.module.css';
import { formatWholeNumberInput } from '@/kpi/dashboard/definitions/wholeNumberInput';

export interface TargetFieldProps {
  label: string;
  /** "%" stands behind the number, any other sign before it. */
  sign: string;
  placeholder: string;
  text: string;
  disabled?: boolean;
  onChange(text: string): void;
}

export function TargetField({ label, sign, text, onChange, ...input }: TargetFieldProps) {
  const id = useId();
  return (
    <div className="field">
      <label htmlFor={id}>{label}</label>
      <div className={styles.row}>
        {sign && sign !== '%' && <b>{sign}</b>}
        <input
          id={id}
          className="input"
          inputMode="numeric"
          autoComplete="off"
          value={text}
          {...input}
          onChange={({ target }) => onChange(formatWholeNumberInput(target.value))}
        />
        {sign === '%' && <b>%</b>}
      </div>
    </div>
  );
}
