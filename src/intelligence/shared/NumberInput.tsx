import type { ComponentProps } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';

export interface NumberInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  value: number;
  /** 0 for an empty field. */
  onChange(value: number): void;
}

/** A field that is never empty; so what it holds is marked on entering, and typing replaces it. */
export function NumberInput({ value, onChange, ...inputProps }: NumberInputProps) {
  return (
    <input
      className="input num"
      type="number"
      inputMode="decimal"
      {...inputProps}
      value={value}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => {
        const typed = toFiniteNumber(target.value);
        if (/^0\d/.test(target.value)) target.value = String(typed);
        onChange(typed);
      }}
    />
  );
}
