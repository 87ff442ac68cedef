import { PesoField } from '@/finance/expenses/form/PesoField';
import { toFieldDigits } from '@/finance/shared/pesos';

export interface AmountFieldProps {
  label: string;
  /** Shown in whole pesos; its cents last until somebody types. */
  amount: number;
  readOnly?: boolean;
  onChange(amount: number): void;
}

export function AmountField({ label, amount, readOnly, onChange }: AmountFieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: PesoField is an input
    <label className="field">
      <span>{label}</span>
      <PesoField
        value={toFieldDigits(amount)}
        readOnly={readOnly}
        onChange={(digits) => onChange(Number(digits))}
      />
    </label>
  );
}
