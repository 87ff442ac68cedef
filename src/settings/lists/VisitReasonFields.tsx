/*
 * Edits the conditions and colours of a visit reason. The number inputs are generated from
 * RULE_NUMBERS, so a number added there appears here too; the checkbox and the two colours are
 * written out by hand. Values come in through `rule`, and each edit goes out as a part with one
 * field.
 */
import { NumberField } from '@/controls/NumberField';
import { ColorField } from '@/settings/lists/ColorField';
import { RULE_NUMBERS, type VisitRuleDraft } from '@/settings/lists/visitReasonRule';
import styles from './VisitReasonFields.module.css';

/** When a client gets the visit reason by itself, and how it looks then. */
export function VisitReasonFields({
  rule,
  onChange,
}: {
  /**
   * The number fields hold text, so an empty field stays '' and is not mistaken for 0.
   */
  rule: VisitRuleDraft;
  /**
   * The parent must spread the part over the current rule; taking it as the whole rule would drop
   * the other fields.
   */
  onChange(part: Partial<VisitRuleDraft>): void;
}) {
  // The computed key `[field]` sends the input under its own name: typing 90 in the minimum of
  // days gives `{ diasSinCompraMin: '90' }`.
  return (
    <section className="layout-section">
      <div>
        <h3>Regla KPI</h3>
        <p className="muted">
          Define cómo este motivo se asigna automáticamente en la ficha KPI del cliente.
        </p>
      </div>
      <div className={styles.pairs}>
        {RULE_NUMBERS.map(({ field, label, placeholder }) => (
          <label key={field} className="field">
            <span>{label}</span>
            <NumberField
              kind="units"
              placeholder={placeholder}
              value={rule[field]}
              onChange={(number) => onChange({ [field]: number })}
            />
          </label>
        ))}
        <label className="tick">
          <input
            type="checkbox"
            checked={rule.usarFrecuenciaCliente}
            onChange={(event) => onChange({ usarFrecuenciaCliente: event.target.checked })}
          />
          Usar frecuencia del cliente
        </label>
        <ColorField
          label="Color fondo"
          color={rule.kpiBgColor}
          hint="Vista actual: "
          onChange={(kpiBgColor) => onChange({ kpiBgColor })}
        />
        <ColorField
          label="Color texto"
          color={rule.kpiTextColor}
          hint="Vista actual: "
          onChange={(kpiTextColor) => onChange({ kpiTextColor })}
        />
      </div>
    </section>
  );
}
