import { NumberField, type NumberFieldProps } from '@/controls/NumberField';

export interface FractionFieldProps extends Omit<NumberFieldProps, 'value' | 'onChange' | 'kind'> {
  /** 0.05 is 5 %. */
  value: number;
  onChange(value: number): void;
}

/** 0.07 × 100 is 7, not 7.000000000000001. */
const tidy = (value: number) => Number(value.toPrecision(12));

/** A fraction up to 1, typed and shown in per cent: nobody earns more than was sold. */
export function FractionField({ value, onChange, ...input }: FractionFieldProps) {
  return (
    <NumberField
      className="input num"
      {...input}
      kind="percent"
      value={tidy(value * 100)}
      onChange={(percent) => onChange(tidy(Math.min(100, Number(percent)) / 100))}
    />
  );
}
