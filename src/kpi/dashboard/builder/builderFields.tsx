import { type ReactNode, useId } from 'react';
import { NumberField } from '@/controls/NumberField';
import { mixColors } from '@/kpi/engine/chart/chartColors';
import styles from './builder.module.css';

// The small controls of both builders.

export interface Choice<Id> {
  id: Id;
  label: string;
  /** Its tooltip. */
  description?: string;
  icon?: ReactNode;
  /** Marks it while it is chosen. */
  color?: string;
}

interface FieldProps<Value> {
  label: string;
  value: Value;
  onChange(value: Value): void;
}

interface ChoiceFieldProps<Id> extends Omit<FieldProps<Id>, 'value'> {
  value: Id | number | string;
  choices: readonly Choice<Id>[];
  hint?: string;
}

export function Group({ label, children }: { label: string; children: ReactNode }) {
  return (
    <fieldset className="field">
      <legend>{label}</legend>
      <div className={styles.stack}>{children}</div>
    </fieldset>
  );
}

export function TextField(props: FieldProps<string> & { placeholder: string }) {
  return (
    <label className="field">
      <span>{props.label}</span>
      <input
        className="input"
        placeholder={props.placeholder}
        value={props.value}
        onChange={({ target }) => props.onChange(target.value)}
      />
    </label>
  );
}

/** A stored value that no choice has is shown as it is, and stays until another is chosen. */
export function SelectField<Id extends string | number>(props: ChoiceFieldProps<Id>) {
  const { choices, value } = props;
  const id = useId();
  const choiceOf = (text: string) => choices.find((choice) => String(choice.id) === text);
  const choose = (text: string) => {
    const choice = choiceOf(text);
    if (choice) props.onChange(choice.id);
  };
  return (
    <div className="field">
      <label htmlFor={id}>{props.label}</label>
      <select id={id} value={value} onChange={({ target }) => choose(target.value)}>
        {!choiceOf(String(value)) && <option hidden>{value}</option>}
        {choices.map((choice) => (
          <option key={choice.id} value={choice.id}>
            {choice.label}
          </option>
        ))}
      </select>
      {props.hint && <small>{props.hint}</small>}
    </div>
  );
}

/** A press on the chosen one counts too. */
export function ButtonChoice<Id extends string | number>(props: ChoiceFieldProps<Id>) {
  return (
    <fieldset className="field">
      <legend>{props.label}</legend>
      <div className={styles.buttons}>
        {props.choices.map(({ id, label, description, icon, color }) => (
          <button
            key={id}
            type="button"
            className={styles.choice}
            style={{ '--mark': color }}
            title={description}
            aria-pressed={id === props.value}
            onClick={() => props.onChange(id)}
          >
            {icon} {label}
          </button>
        ))}
      </div>
      {props.hint && <small>{props.hint}</small>}
    </fieldset>
  );
}

export function Tick(props: FieldProps<boolean> & { icon?: ReactNode; color?: string }) {
  return (
    <label className="tick" style={{ '--tick': props.color }}>
      <input
        type="checkbox"
        checked={props.value}
        onChange={({ target }) => props.onChange(target.checked)}
      />
      {props.icon} {props.label}
    </label>
  );
}

interface SliderProps extends FieldProps<number> {
  min: number;
  max: number;
  step: number;
  disabled?: boolean;
}

export function Slider({ label, onChange, ...input }: SliderProps) {
  return (
    <label className="field">
      <span>{label}</span>
      <input
        type="range"
        className={styles.slider}
        {...input}
        onChange={({ target }) => onChange(Number(target.value))}
      />
    </label>
  );
}

export function ColorInput({ label, value, onChange }: FieldProps<string>) {
  return (
    <input
      type="color"
      className={styles.color}
      aria-label={label}
      // The browser's picker knows six digits only.
      value={mixColors(value, value, 0)}
      onChange={({ target }) => onChange(target.value)}
    />
  );
}

/** From which value on a colour holds; profits may lie below zero. */
export function ThresholdField({ label, value, onChange }: FieldProps<number>) {
  return (
    <NumberField
      kind="decimals"
      allowsNegative
      aria-label={label}
      placeholder={label}
      value={value}
      onChange={(number) => onChange(Number(number))}
    />
  );
}
