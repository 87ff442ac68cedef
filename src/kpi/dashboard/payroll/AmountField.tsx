import { PesoField, type PesoFieldProps } from '@/finance/expenses/form/PesoField';

export interface AmountFieldProps extends Omit<PesoFieldProps, 'value' | 'onChange'> {
  /** Pesos. */
  value: number | undefined;
  onChange(value: number): void;
}

/** For 0 it shows its placeholder, so that a typed digit never stands before a left-over zero. */
export function AmountField({ value, onChange, ...input }: AmountFieldProps) {
  return (
    <PesoField
      className="input num"
      {...input}
      value={value ? String(Math.round(value)) : ''}
      onChange={(digits) => onChange(Number(digits))}
    />
  );
}
