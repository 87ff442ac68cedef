import { type ComponentProps, useState } from 'react';
import {
  changeTypedNumber,
  isWhole,
  type NumberKind,
  readTypedNumber,
  writeFieldNumber,
} from '@/core/formatting/typedNumbers';

export interface NumberFieldProps
  extends Omit<
    ComponentProps<'input'>,
    'value' | 'defaultValue' | 'onChange' | 'type' | 'min' | 'max' | 'step'
  > {
  /** A number, or its text as code writes it: "1234.5". "" for none. */
  value: string | number | undefined;
  /** Gets such a text, "" for an emptied field. */
  onChange(number: string): void;
  /** Whole pesos unless told otherwise. */
  kind?: NumberKind;
  allowsNegative?: boolean;
  /** What is less may be the beginning of more: the host gets it only at Enter or on leaving. */
  least?: number;
  /** For a field that is never empty: what is typed replaces what stood there. */
  selectsOnFocus?: boolean;
}

/** Shows the text, and leaves the caret where it was, seen from the end: that is how thousands are grouped. */
function showText(field: HTMLInputElement, text: string, kind: NumberKind): void {
  if (field.value === text) return;
  const behind = field.value.length - (field.selectionEnd ?? field.value.length);
  let caret = Math.max(0, text.length - behind);
  // Behind a point that comes back by itself, the key that deletes would do nothing.
  if (isWhole(kind) && behind && text[caret - 1] === '.') caret--;
  field.value = text;
  field.setSelectionRange(caret, caret);
}

/**
 * The one field for pesos, units, percentages and other numbers. It keeps what is typed as long as the host's value says
 * the same, so a host may change or refuse it; what is no number isn't taken at all.
 */
export function NumberField({
  value,
  onChange,
  kind = 'pesos',
  allowsNegative = false,
  least,
  selectsOnFocus = false,
  ...input
}: NumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const number = typed === null ? null : readTypedNumber(typed, kind);
  const isHeldBack = number !== null && least !== undefined && Number(number) < least;
  const isKept = number !== null && (isHeldBack || Number(number) === Number(value ?? 0));
  const text = typed !== null && isKept ? typed : writeFieldNumber(value, kind);
  const finish = () => {
    setTyped(null);
    if (isHeldBack) onChange(number);
  };
  return (
    <input
      className="input"
      // A phone's pad for numbers has no minus sign.
      inputMode={allowsNegative ? 'text' : isWhole(kind) ? 'numeric' : 'decimal'}
      autoComplete="off"
      {...input}
      type="text"
      value={text}
      onFocus={(event) => {
        if (selectsOnFocus) event.target.select();
        input.onFocus?.(event);
      }}
      onBlur={(event) => {
        finish();
        input.onBlur?.(event);
      }}
      onKeyDown={(event) => {
        if (event.key === 'Enter') finish();
        input.onKeyDown?.(event);
      }}
      onChange={({ target }) => {
        const change = changeTypedNumber(text, target.value, kind);
        if (!change || (!allowsNegative && change.text.includes('-'))) {
          showText(target, text, kind);
          return;
        }
        showText(target, change.text, kind);
        setTyped(change.text);
        if (least === undefined || Number(change.number) >= least) onChange(change.number);
      }}
    />
  );
}
