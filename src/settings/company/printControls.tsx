/*
 * Two labelled form controls that keep no state: the value comes in through props, and an edit
 * goes out through onChange together with the control's name.
 */
import type { ChangeSetting } from '@/settings/company/useSettingsDraft';
import styles from './Company.module.css';

interface ControlProps {
  label: string;
  /** The dotted path of its field. */
  name: string;
  onChange: ChangeSetting;
}

/**
 * A missing flag counts as off, because Boolean() keeps the checkbox controlled when the stored
 * record lacks the field.
 */
export function SettingSwitchRow(props: ControlProps & { checked: boolean }) {
  const { label, name, checked, onChange } = props;
  return (
    <label className={styles.switch}>
      {label}
      <input
        type="checkbox"
        role="switch"
        name={name}
        checked={Boolean(checked)}
        aria-checked={Boolean(checked)}
        onChange={(event) => onChange(name, event.target.checked)}
      />
    </label>
  );
}

interface SettingSelectProps extends ControlProps {
  value: string;
  /** Labels by value. */
  options: Readonly<Record<string, string>>;
}

/**
 * The name doubles as the path of the change: picking the letter format calls
 * onChange('defaultPrintFormat', 'carta').
 */
export function SettingSelect({ label, name, value, options, onChange }: SettingSelectProps) {
  return (
    <label className="field">
      <span>{label}</span>
      <select name={name} value={value} onChange={(event) => onChange(name, event.target.value)}>
        {Object.entries(options).map(([option, text]) => (
          <option key={option} value={option}>
            {text}
          </option>
        ))}
      </select>
    </label>
  );
}
