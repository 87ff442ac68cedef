/*
 * Percent input for a monthly rate; a rate of 0 shows as an empty field, and empty text is
 * reported as 0.
 */
import { NumberField } from '@/controls/NumberField';

export function RateField({ rate, onChange }: { rate: number; onChange(rate: number): void }) {
  return (
    <label className="field">
      <span>Interés mensual (%)</span>
      <NumberField
        kind="percent"
        value={rate || ''}
        onChange={(percent) => onChange(Number(percent))}
      />
    </label>
  );
}
