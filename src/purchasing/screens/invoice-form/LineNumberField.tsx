/*
 * Number input of an invoice line that keeps the raw text apart from the number its parent holds.
 * Each change reports a number at once, but the text isn't rewritten until the field is left, so a
 * half-typed number isn't reformatted under the cursor.
 */
import { useState } from 'react';
import { readTypedNumber, writeFieldNumber } from '@/orders/card/lineFieldValues';

interface LineNumberFieldProps {
  label: string;
  value: number;
  disabled: boolean;
  onChange(typed: number): void;
}

/** Shows what is typed while it has the focus, and afterwards the number that was taken. */
export function LineNumberField({ label, value, disabled, onChange }: LineNumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <input
      className="input num"
      inputMode="decimal"
      autoComplete="off"
      aria-label={label}
      disabled={disabled}
      value={typed ?? writeFieldNumber(value)}
      onFocus={({ target }) => target.select()}
      onBlur={() => setTyped(null)}
      onChange={({ target }) => {
        setTyped(target.value);
        // Currency signs and spaces go first: '$ 1 500' is read as '1500'.
        onChange(readTypedNumber(target.value.replace(/[$\s]/g, '')));
      }}
    />
  );
}
