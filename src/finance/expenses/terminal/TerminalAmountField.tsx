import { useId } from 'react';
import { NumberField } from '@/controls/NumberField';
import { sliderRangeFor } from '@/finance/expenses/terminal/expenseTerminalForm';
import styles from './ExpenseTerminal.module.css';

export interface TerminalAmountFieldProps {
  digits: string;
  onChange(digits: string): void;
}

export function TerminalAmountField({ digits, onChange }: TerminalAmountFieldProps) {
  const id = useId();
  const amount = Number(digits);
  const { max, step } = sliderRangeFor(amount);
  return (
    <div className="field">
      <label htmlFor={id}>Monto del Gasto</label>
      <div className={styles.amount}>
        <span aria-hidden="true">$</span>
        <NumberField placeholder="0" id={id} value={digits} onChange={onChange} />
      </div>
      <input
        className={styles.slider}
        style={{ '--filled': `${(amount * 100) / max}%` }}
        type="range"
        aria-label="Ajustar monto del gasto"
        min={0}
        max={max}
        step={step}
        value={amount}
        onChange={({ target }) => onChange(target.value === '0' ? '' : target.value)}
      />
    </div>
  );
}
