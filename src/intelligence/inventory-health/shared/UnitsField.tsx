import { NumberField } from '@/controls/NumberField';
import styles from './cells.module.css';

interface UnitsFieldProps {
  label: string;
  units: number;
  disabled?: boolean;
  onChange(units: number): void;
}

/** Empty for 0, so that what is typed next doesn't stand behind a zero. */
export function UnitsField({ label, units, disabled, onChange }: UnitsFieldProps) {
  return (
    <NumberField
      kind="units"
      className={`input ${styles.units}`}
      placeholder="0"
      aria-label={label}
      disabled={disabled}
      selectsOnFocus
      value={units || ''}
      onChange={(typed) => onChange(Number(typed))}
    />
  );
}
