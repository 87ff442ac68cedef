import { useState } from 'react';
import { dropLeadingZeros, readTypedNumber, writeFieldNumber } from '@/orders/card/lineFieldValues';

export interface LineNumberFieldProps {
  label: string;
  value: number;
  disabled?: boolean;
  /** Whatever was typed, unlimited. */
  onType(value: number): void;
}

/** A number that the host may change or refuse: the field keeps what was typed only while it says the same. */
export function LineNumberField({ label, value, disabled, onType }: LineNumberFieldProps) {
  const [draft, setDraft] = useState<string | null>(null);
  const text = draft !== null && readTypedNumber(draft) === value ? draft : writeFieldNumber(value);
  return (
    <input
      className="input"
      aria-label={label}
      inputMode="decimal"
      autoComplete="off"
      disabled={disabled}
      value={text}
      // What stands there is nearly always replaced, not added to.
      onFocus={(event) => event.target.select()}
      onBlur={() => setDraft(null)}
      onChange={(event) => {
        const typed = dropLeadingZeros(event.target.value.trim());
        setDraft(typed);
        onType(readTypedNumber(typed));
      }}
    />
  );
}
