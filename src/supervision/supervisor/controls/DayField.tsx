/*
 * Wraps the date picker in a captioned fieldset. The picker is marked active once value holds a
 * day; "" means none is chosen.
 */
import { DatePickerButton } from '@/controls/DatePickerButton';

export interface DayFieldProps {
  label: string;
  /** YYYY-MM-DD or "". */
  value: string;
  onChange(day: string): void;
}

export function DayField({ label, value, onChange }: DayFieldProps) {
  return (
    <fieldset className="field">
      <legend>{label}</legend>
      <DatePickerButton
        value={value}
        onChange={onChange}
        active={value !== ''}
        fullWidth
        showCalendarIcon
      />
    </fieldset>
  );
}
