import { useState } from 'react';
import { dropLeadingZeros, readTypedNumber, writeFieldNumber } from '@/orders/card/lineFieldValues';

export interface LineNumberFieldProps {
  label: string;
  value: number;
  disabled?: boolean;
  /** A number below it may be the beginning of one above it: the host gets it only at Enter or on leaving. */
  least?: number;
  /** Whatever was typed, unlimited. */
  onType(value: number): void;
}

/** A number that the host may change or refuse: the field keeps what was typed only while it says the same. */
export function LineNumberField({ label, value, disabled, least, onType }: LineNumberFieldProps) {
  const [draft, setDraft] = useState<string | null>(null);
  const isHeldBack = (typed: string) => least !== undefined && readTypedNumber(typed) < least;
  const keepsDraft = draft !== null && (isHeldBack(draft) || readTypedNumber(draft) === value);
  const text = keepsDraft ? draft : writeFieldNumber(value);
  const finish = () => {
    setDraft(null);
    if (draft !== null && isHeldBack(draft)) onType(readTypedNumber(draft));
  };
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
      onBlur={finish}
      onKeyDown={({ key }) => key === 'Enter' && finish()}
      onChange={(event) => {
        const typed = dropLeadingZeros(event.target.value.trim());
        setDraft(typed);
        if (!isHeldBack(typed)) onType(readTypedNumber(typed));
      }}
    />
  );
}
