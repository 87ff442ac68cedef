import { useId } from 'react';
import { NumberField } from '@/controls/NumberField';
import { clamp } from '@/core/functions/clamp';
import styles from './CountField.module.css';

export interface CountFieldProps {
  label: string;
  value: number;
  max?: number;
  /** A whole number from 1, whatever is typed. */
  onChange(count: number): void;
}

export function CountField({ label, value, max, onChange }: CountFieldProps) {
  const id = useId();
  return (
    <div className={styles.field}>
      <label htmlFor={id}>{label}</label>
      <NumberField
        kind="units"
        id={id}
        className="input num"
        selectsOnFocus
        least={1}
        value={value}
        onChange={(typed) => onChange(clamp(Number(typed), 1, max ?? Number.MAX_SAFE_INTEGER))}
      />
    </div>
  );
}
