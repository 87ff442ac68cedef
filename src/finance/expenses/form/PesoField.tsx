import type { ComponentProps } from 'react';
import { groupPesoDigits, toPesoDigits } from '@/finance/expenses/form/pesoDigits';

export interface PesoFieldProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  /** Whole pesos as bare digits; "" for none. */
  value: string;
  onChange(digits: string): void;
}

/** Shows the digits grouped, and leaves the caret before the same digit while the points move. */
function regroup(field: HTMLInputElement, digits: string): void {
  let behind = field.value.slice(field.selectionStart ?? 0).replace(/\D/g, '').length;
  const text = groupPesoDigits(digits);
  let caret = text.length;
  while (behind > 0 && caret > 0) if (text[--caret] !== '.') behind--;
  if (text[caret - 1] === '.') caret--;
  field.value = text;
  field.setSelectionRange(caret, caret);
}

/** An amount in whole pesos: takes digits only, and shows them with points between the thousands. */
export function PesoField({ value, onChange, ...inputProps }: PesoFieldProps) {
  return (
    <input
      className="input"
      type="text"
      inputMode="numeric"
      autoComplete="off"
      placeholder="0"
      {...inputProps}
      value={groupPesoDigits(value)}
      onChange={({ target }) => {
        const digits = toPesoDigits(target.value);
        regroup(target, digits);
        onChange(digits);
      }}
    />
  );
}
