/*
 * Shows the last wizard step, a read-only summary of the template and draft before the plan is
 * created. It changes nothing; corrections are made by going back. The rules and the approval
 * notice appear only where they apply.
 */
import { WIZARD_ACTIVATION_CRITERIA } from '@/offers/record/activationRules';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { criterionLabel, type RuleLists, RuleValue } from '@/offers/sections/RuleList';
import type { EstrategiaComercial } from '@/offers/strategies/strategyTemplates';
import styles from './ActionPlanWizard.module.css';
import { TemplateLine } from './StrategyStep';
import type { WizardDraft } from './wizardDraft';

/**
 * Upper limit of rules written out: with 7 rules the first 5 are listed, followed by "...y 2 más";
 * with exactly 5 that line is left out.
 */
const RULES_SHOWN = 5;

interface ReviewStepProps {
  draft: WizardDraft;
  template: EstrategiaComercial;
  lists: RuleLists;
}

export function ReviewStep({ draft, template, lists }: ReviewStepProps) {
  const rules = draft.regla_activacion;
  // An empty end date means an offer without end and reads "Permanente". Using the place as key
  // works because the rules cannot be reordered or removed in this step.
  return (
    <>
      <h3>Revisión Final</h3>
      <div className={dialog.box}>
        <h4>Estrategia</h4>
        <TemplateLine template={template} />
        <dl className="facts">
          <div>
            <dt>Nombre</dt>
            <dd>{draft.nombre}</dd>
          </div>
          <div>
            <dt>Fecha Inicio</dt>
            <dd>{draft.fecha_inicio}</dd>
          </div>
          <div>
            <dt>Fecha Fin</dt>
            <dd>{draft.fecha_fin || 'Permanente'}</dd>
          </div>
        </dl>
      </div>
      {rules.length > 0 && (
        <div className={dialog.box}>
          <h4>
            Reglas de Activación ({rules.length}) - Operador: {draft.operadorRegla}
          </h4>
          {rules.slice(0, RULES_SHOWN).map((rule, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two rules can be equal
            <p key={place}>
              {criterionLabel(WIZARD_ACTIVATION_CRITERIA, rule.criterio)}:{' '}
              <RuleValue rule={rule} lists={lists} />
            </p>
          ))}
          {rules.length > RULES_SHOWN && (
            <p className="muted">...y {rules.length - RULES_SHOWN} más</p>
          )}
        </div>
      )}
      {template.requiere_aprobacion && (
        <p className={styles.approval}>⚠️ Requiere Aprobación de Gerencia</p>
      )}
    </>
  );
}
