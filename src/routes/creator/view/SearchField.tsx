interface SearchFieldProps {
  label: string;
  value: string;
  onChange(text: string): void;
}

export function SearchField({ label, value, onChange }: SearchFieldProps) {
  return (
    <input
      type="search"
      placeholder="Buscar"
      title={label}
      aria-label={label}
      value={value}
      onChange={({ target }) => onChange(target.value)}
    />
  );
}
