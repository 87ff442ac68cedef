/*
 * Offers the commercial strategies as buttons, in one fieldset per heading, where a template
 * appears if its grupo equals the heading's id. The choice itself lives with the caller: a click
 * hands the whole template to onChoose, and the chosen prop comes back to mark the pressed button.
 */
import { StrategyIcon } from '@/offers/strategies/StrategyIcon';
import { strategyGroupHeadings } from '@/offers/strategies/strategyGroups';
import {
  commercialStrategyTemplates,
  type EstrategiaComercial,
} from '@/offers/strategies/strategyTemplates';
import styles from './ActionPlanWizard.module.css';

/**
 * Set on an element as custom properties, the two colours are inherited by what lies inside it, so
 * a button and the template line within it can share them.
 */
export const templateColors = ({ color, textColor }: EstrategiaComercial) => ({
  '--strategy': color,
  '--on-strategy': textColor,
});

export function TemplateLine({
  template,
  showsApproval,
}: {
  template: EstrategiaComercial;
  /**
   * Left out, the approval pill stays hidden even for a template that requires approval.
   */
  showsApproval?: boolean;
}) {
  return (
    <span className={styles.template} style={templateColors(template)}>
      <span className={styles.sign}>
        <StrategyIcon name={template.icon} />
      </span>
      <span>
        <b>{template.nombre}</b>
        <small>{template.descripcion}</small>
        {showsApproval && template.requiere_aprobacion && (
          <span className="pill waiting">Requiere Aprobación</span>
        )}
      </span>
    </span>
  );
}

interface StrategyStepProps {
  /**
   * Compared by identity, so it has to be the very object from commercialStrategyTemplates; a copy
   * with the same id would leave its button unpressed.
   */
  chosen: EstrategiaComercial | null;
  onChoose(template: EstrategiaComercial): void;
}

export function StrategyStep({ chosen, onChoose }: StrategyStepProps) {
  return (
    <>
      <h3>Selecciona la Estrategia Comercial</h3>
      {strategyGroupHeadings.map(({ id: group }) => (
        <fieldset key={group} className="field">
          <legend>{group}</legend>
          <div className={styles.cards}>
            {commercialStrategyTemplates
              .filter(({ grupo }) => grupo === group)
              .map((template) => (
                <button
                  key={template.id}
                  type="button"
                  style={templateColors(template)}
                  aria-pressed={template === chosen}
                  onClick={() => onChoose(template)}
                >
                  <TemplateLine template={template} showsApproval />
                </button>
              ))}
          </div>
        </fieldset>
      ))}
    </>
  );
}
