import styles from './ChartFrame.module.css';

interface ChartSelectProps<T> {
  name: string;
  value: T;
  options: readonly (readonly [value: T, text: string])[];
  onChoose(value: T): void;
}

/** A small list among a chart's tools. */
export function ChartSelect<T extends string | number>(props: ChartSelectProps<T>) {
  const { name, value, options, onChoose } = props;
  return (
    <select
      className={styles.select}
      aria-label={name}
      title={name}
      value={value}
      onChange={({ target }) => {
        const option = options[target.selectedIndex];
        if (option) onChoose(option[0]);
      }}
    >
      {options.map(([choice, text]) => (
        <option key={choice} value={choice}>
          {text}
        </option>
      ))}
    </select>
  );
}
