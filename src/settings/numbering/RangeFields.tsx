/*
 * Draws the inputs of a range for both the create form and the edit window, and keeps no state of
 * its own. Each change goes up as an object holding just the field that changed, which the parent
 * merges into its draft. Numbers travel as text; `numberingRules` parses them when the form is
 * submitted.
 */
import { NumberField } from '@/controls/NumberField';
import type { RangeDraft } from '@/settings/numbering/numberingRules';
import { TextField } from '@/settings/TextField';

/**
 * `siguienteNum` has to stay last: `slice(0, -1)` drops the last entry when the form has no next
 * number.
 */
const NUMBERS = [
  ['numInicial', 'N° Inicial'],
  ['numFinal', 'N° Final'],
  ['siguienteNum', 'Siguiente N°'],
] as const;

interface RangeFieldsProps {
  draft: RangeDraft;
  samplePrefix: string;
  hasResolution: boolean;
  /**
   * Left out when creating, because `newRange` starts the next number at the first one: a range
   * typed as 500 to 900 begins at 500.
   */
  hasNextNumber?: boolean;
  onChange(typed: Partial<RangeDraft>): void;
}

export function RangeFields(props: RangeFieldsProps) {
  const { draft, samplePrefix, hasResolution, hasNextNumber, onChange } = props;
  return (
    <>
      {hasResolution ? (
        <TextField
          label="Resolución (Opcional)"
          placeholder="Resolución DIAN..."
          value={draft.resolucion}
          onChange={(resolucion) => onChange({ resolucion })}
        />
      ) : null}
      <TextField
        label={`Prefijo (Ej: ${samplePrefix})`}
        placeholder={samplePrefix}
        value={draft.prefijo}
        onChange={(prefijo) => onChange({ prefijo })}
      />
      <div className="form-grid">
        {(hasNextNumber ? NUMBERS : NUMBERS.slice(0, -1)).map(([field, label]) => (
          <label key={field} className="field">
            <span>{label}</span>
            {/* The numbers of documents have no points, which this kind leaves out. */}
            <NumberField
              kind="decimals"
              inputMode="numeric"
              value={draft[field]}
              onChange={(number) => onChange({ [field]: number })}
            />
          </label>
        ))}
      </div>
      <label className="tick">
        <input
          type="checkbox"
          checked={draft.activa}
          onChange={(event) => onChange({ activa: event.target.checked })}
        />
        Marcar como activa
      </label>
    </>
  );
}
