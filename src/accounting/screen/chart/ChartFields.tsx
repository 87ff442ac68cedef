/*
 * Holds the inputs of the chart's forms. They are controlled: the value comes from the form above,
 * and each keystroke goes back as plain text or as a patch of the draft, never as a DOM event.
 * Nothing is checked here beyond the length and the digits of a code.
 */
import type { SubaccountDraft } from '@/accounting/screen/chart/chartChanges';
import { ChoiceField } from '@/controls/ChoiceField';
import styles from './chart.module.css';

interface FieldProps {
  label: string;
  value: string;
  onChange(value: string): void;
}

/**
 * ChartForm finds this input by its `name` attribute to put the focus on it, so the two must
 * change together.
 */
export function NameField({ label, value, onChange }: FieldProps) {
  return (
    <label className={`field ${styles.nameField}`}>
      <span>{label}</span>
      <input
        className="input"
        name="name"
        autoComplete="off"
        maxLength={120}
        value={value}
        onChange={({ target }) => onChange(target.value)}
      />
    </label>
  );
}

/**
 * The browser's colour input works with #rrggbb; a text in another form shows as black.
 */
export function ColorField({ label, value, onChange }: FieldProps) {
  return (
    <label className="field">
      <span>{label}</span>
      <input
        className={`input ${styles.color}`}
        type="color"
        value={value}
        onChange={({ target }) => onChange(target.value)}
      />
    </label>
  );
}

interface SubaccountFieldsProps {
  parentCode: string;
  draft: SubaccountDraft;
  /**
   * Carries only the fields that changed; the receiver merges them into the draft.
   */
  onChange(patch: Partial<SubaccountDraft>): void;
}

const USES = { MOVIMIENTO: 'Cuenta de movimiento', RESUMEN: 'Cuenta de resumen' };

/**
 * The first of each pair is a field of the draft, used both to read the tick and to write it.
 */
const REQUIREMENTS = [
  ['requiresThirdParty', 'Requiere tercero'],
  ['requiresCostCenter', 'Requiere centro de costo'],
] as const;

/**
 * The code keeps its digits alone, so a pasted "51-35 a" becomes 5135. A change of type clears
 * both requirements, because their boxes are disabled for a summary account and a tick left there
 * could not be removed.
 */
export function SubaccountFields({ parentCode, draft, onChange }: SubaccountFieldsProps) {
  return (
    <>
      <label className="field">
        <span>{`Código bajo ${parentCode}`}</span>
        <input
          className="input"
          inputMode="numeric"
          maxLength={12}
          value={draft.code}
          onChange={({ target }) => onChange({ code: target.value.replace(/\D/g, '') })}
        />
      </label>
      <NameField
        label="Nombre de la subcuenta"
        value={draft.name}
        onChange={(name) => onChange({ name })}
      />
      <ColorField label="Color" value={draft.color} onChange={(color) => onChange({ color })} />
      <ChoiceField
        label="Tipo"
        choices={USES}
        value={draft.allowsPosting ? 'MOVIMIENTO' : 'RESUMEN'}
        onChange={(use) =>
          onChange({
            allowsPosting: use === 'MOVIMIENTO',
            requiresThirdParty: false,
            requiresCostCenter: false,
          })
        }
      />
      {REQUIREMENTS.map(([field, label]) => (
        <label key={field} className="tick">
          <input
            type="checkbox"
            disabled={!draft.allowsPosting}
            checked={draft[field]}
            onChange={({ target }) => onChange({ [field]: target.checked })}
          />
          {label}
        </label>
      ))}
    </>
  );
}
