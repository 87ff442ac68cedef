/**
 * Renders a labelled select whose options come from a record of texts by value. The keys of that
 * record are both the options and the test for a valid value, so onChange reports just values
 * found in it, typed as T without a cast.
 */
export interface ChoiceFieldProps<T extends string> {
  label: string;
  /** The label is for assistive technology only. */
  isBare?: boolean;
  /** Their texts by value, in order. */
  choices: Readonly<Partial<Record<T, string>>>;
  value: T;
  /**
   * NoInfer keeps the handler from widening T, which is inferred from the choices and the value.
   */
  onChange(value: NoInfer<T>): void;
}

export function ChoiceField<T extends string>({
  label,
  isBare,
  choices,
  value,
  onChange,
}: ChoiceFieldProps<T>) {
  const isChoice = (text: string): text is T => text in choices;
  // Object.keys keeps the written order for text keys, but puts whole-number keys first,
  // ascending.
  const values = Object.keys(choices).filter(isChoice);
  return (
    <label className="field">
      <span className={isBare ? 'visually-hidden' : undefined}>{label}</span>
      <select
        aria-label={label}
        value={value}
        onChange={({ target }) => isChoice(target.value) && onChange(target.value)}
      >
        {values.map((choice) => (
          <option key={choice} value={choice}>
            {choices[choice]}
          </option>
        ))}
      </select>
    </label>
  );
}
