import { NumberField } from '@/controls/NumberField';

export interface AmountFieldProps {
  label: string;
  /** Shown in whole pesos, 0 as empty; its cents last until somebody types. */
  amount: number;
  readOnly?: boolean;
  onChange(amount: number): void;
}

export function AmountField({ label, amount, readOnly, onChange }: AmountFieldProps) {
  return (
    <label className="field">
      <span>{label}</span>
      <NumberField
        placeholder="0"
        value={amount > 0 ? amount : ''}
        readOnly={readOnly}
        onChange={(pesos) => onChange(Number(pesos))}
      />
    </label>
  );
}
