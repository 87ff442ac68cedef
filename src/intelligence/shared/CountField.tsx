import { useId } from 'react';
import { clamp } from '@/core/functions/clamp';
import styles from './CountField.module.css';
import { NumberInput } from './NumberInput';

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
      <NumberInput
        id={id}
        inputMode="numeric"
        min={1}
        max={max}
        step={1}
        value={value}
        onChange={(typed) => onChange(clamp(Math.trunc(typed), 1, max ?? Number.MAX_SAFE_INTEGER))}
      />
    </div>
  );
}
