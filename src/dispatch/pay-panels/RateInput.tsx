import { useId, useState } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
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
  /** What is being typed: "0." is on its way to 0.5. */
  const [draft, setDraft] = useState<string | null>(null);
  const id = useId();
  return (
    <div className={styles.rate}>
      <label htmlFor={id}>{label}</label>
      <span className={styles.figure}>
        {unit === '$' ? <span aria-hidden="true">$</span> : null}
        <input
          id={id}
          className="input"
          type="number"
          inputMode="decimal"
          min={least}
          step={unit === '%' ? 0.1 : 1}
          placeholder={placeholder}
          value={draft ?? (value || '')}
          onChange={({ target }) => {
            setDraft(target.value);
            onChange(Math.max(least, toFiniteNumber(target.value)));
          }}
          onBlur={() => setDraft(null)}
        />
        {unit === '%' ? <span aria-hidden="true">%</span> : null}
      </span>
    </div>
  );
}
