import { useId } from 'react';
import { NumberField } from '@/controls/NumberField';
import styles from '@/kpi/dashboard/builder/builder.module.css';

export interface TargetFieldProps {
  label: string;
  /** "%" stands behind the number, any other sign before it. */
  sign: string;
  placeholder: string;
  /** Whole, as code writes it; "" for none. */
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
        <NumberField id={id} value={text} {...input} onChange={onChange} />
        {sign === '%' && <b>%</b>}
      </div>
    </div>
  );
}
