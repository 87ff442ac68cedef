import styles from './cells.module.css';

interface UnitsFieldProps {
  label: string;
  units: number;
  min?: number;
  disabled?: boolean;
  onType(text: string): void;
}

/** Empty for 0, so that what is typed next doesn't stand behind a zero. */
export function UnitsField({ label, units, min, disabled, onType }: UnitsFieldProps) {
  return (
    <input
      className={`input ${styles.units}`}
      type="number"
      inputMode="numeric"
      placeholder="0"
      aria-label={label}
      min={min}
      disabled={disabled}
      value={units || ''}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => onType(target.value)}
    />
  );
}
