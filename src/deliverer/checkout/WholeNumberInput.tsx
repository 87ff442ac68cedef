export interface WholeNumberInputProps {
  value: number | '';
  onType(text: string): void;
  /** Where no label holds the field. */
  label?: string;
  id?: string;
}

/** Opens the number keyboard with its content selected; Enter puts the keyboard away. */
export function WholeNumberInput({ value, onType, label, id }: WholeNumberInputProps) {
  return (
    <input
      id={id}
      className="input num"
      inputMode="numeric"
      enterKeyHint="done"
      autoComplete="off"
      placeholder="0"
      aria-label={label}
      value={value}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => onType(target.value)}
      onKeyDown={({ key, currentTarget }) => {
        if (key === 'Enter' && matchMedia('(pointer: coarse)').matches) currentTarget.blur();
      }}
    />
  );
}
