/*
 * Draws a checkbox for each option and reports the whole new list of ids at a tick; it holds no
 * state, so the parent must pass that list back as `value`.
 */
import styles from './tasks.module.css';

export interface TickGridProps {
  label: string;
  options: readonly { id: string; label: string }[];
  /** Ids in the order ticked; those without an option stay. */
  value: string[];
  /**
   * Gets a new array: ticking a with ['b'] gives ['b', 'a'], and unticking b then leaves ['a'].
   */
  onChange(ids: string[]): void;
}

export function TickGrid({ label, options, value, onChange }: TickGridProps) {
  return (
    <fieldset className="field whole">
      <legend>{label}</legend>
      <div className={`choices ${styles.tickGrid}`}>
        {options.map((option) => (
          <label key={option.id} className="tick">
            <input
              type="checkbox"
              checked={value.includes(option.id)}
              onChange={({ target }) =>
                onChange(
                  target.checked ? [...value, option.id] : value.filter((id) => id !== option.id),
                )
              }
            />
            {option.label}
          </label>
        ))}
      </div>
    </fieldset>
  );
}
