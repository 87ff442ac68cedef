import { NumberField } from '@/controls/NumberField';

export interface WholeNumberInputProps {
  kind: 'pesos' | 'units';
  value: number | '';
  onType(number: string): void;
  /** Where no label holds the field. */
  label?: string;
  id?: string;
}

/** Opens the number keyboard with its content selected; Enter puts the keyboard away. */
export function WholeNumberInput({ kind, value, onType, label, id }: WholeNumberInputProps) {
  return (
    <NumberField
      id={id}
      kind={kind}
      className="input num"
      selectsOnFocus
      enterKeyHint="done"
      placeholder="0"
      aria-label={label}
      value={value}
      onChange={onType}
      onKeyDown={({ key, currentTarget }) => {
        if (key === 'Enter' && matchMedia('(pointer: coarse)').matches) currentTarget.blur();
      }}
    />
  );
}
