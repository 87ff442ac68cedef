import { type ComponentProps, useState } from 'react';

export interface DecimalFieldProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  value: number;
  onChange(value: number): void;
  /** The value is a fraction, typed and shown in per cent. */
  isRate?: boolean;
}

/** 0.07 × 100 is 7, not 7.000000000000001. */
const tidy = (value: number) => Number(value.toPrecision(12));

/** A number with comma or point as its decimal mark. With a placeholder, 0 shows as empty. */
export function DecimalField({ value, onChange, isRate, ...input }: DecimalFieldProps) {
  // Kept while it means the value: "1," is on its way to "1,5".
  const [typed, setTyped] = useState<string | null>(null);
  const scale = isRate ? 100 : 1;
  const read = (text: string) => tidy((Number.parseFloat(text.replace(',', '.')) || 0) / scale);
  const shown = !value && input.placeholder ? '' : String(tidy(value * scale)).replace('.', ',');
  return (
    <input
      className="input num"
      inputMode="decimal"
      autoComplete="off"
      {...input}
      value={typed !== null && read(typed) === value ? typed : shown}
      onBlur={() => setTyped(null)}
      onChange={({ target }) => {
        const text = target.value.replace(/[^\d.,]/g, '');
        setTyped(text);
        onChange(read(text));
      }}
    />
  );
}
