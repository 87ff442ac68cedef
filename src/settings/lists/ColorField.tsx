import styles from './ColorField.module.css';

export function ColorField({
  label,
  color,
  hint = '',
  onChange,
}: {
  label: string;
  /** "#RRGGBB". */
  color: string;
  /** Stands before the colour's text. */
  hint?: string;
  /** Receives the colour in upper case. */
  onChange(color: string): void;
}) {
  return (
    <label className="field">
      <span>{label}</span>
      <input
        className={`input ${styles.color}`}
        type="color"
        value={color.toLowerCase()}
        onChange={(event) => onChange(event.target.value.toUpperCase())}
      />
      <small>{`${hint}${color.toUpperCase()}`}</small>
    </label>
  );
}
