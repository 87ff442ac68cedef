import { useId } from 'react';
import { NumberField } from '@/controls/NumberField';
import styles from './PayPanels.module.css';

export interface RateInputProps {
  label: string;
  value: number;
  onChange(value: number): void;
  /** "$" before the figure, "%" after it. */
  unit?: '$' | '%';
  /** What an empty field and everything below counts as; 0 when not given. */
  least?: number;
  placeholder?: string;
}

/** A figure that may not fall below its least value; 0 shows as an empty field. */
export function RateInput({
  label,
  value,
  onChange,
  unit,
  least = 0,
  placeholder = '0',
}: RateInputProps) {
  const id = useId();
  return (
    <div className={styles.rate}>
      <label htmlFor={id}>{label}</label>
      <span className={styles.figure}>
        {unit === '$' ? <span aria-hidden="true">$</span> : null}
        <NumberField
          id={id}
          kind={unit === '%' ? 'percent' : 'decimals'}
          placeholder={placeholder}
          least={least}
          value={value || ''}
          onChange={(typed) => onChange(Math.max(least, Number(typed)))}
        />
        {unit === '%' ? <span aria-hidden="true">%</span> : null}
      </span>
    </div>
  );
}
