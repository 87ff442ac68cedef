/*
 * Leads the user through choosing a strategy, configuring it, adding activation rules and
 * reviewing the result, then hands the finished plan to the host. The chosen template and the
 * draft are held here rather than in the steps, because a step is unmounted when another one opens
 * and would lose its input. Steps report changes as partial drafts, which are merged into the one
 * draft. Moving forward passes through a single handler that checks the current step, and on the
 * last step builds and saves the plan.
 */
import { useEffect, useRef, useState } from 'react';
import { Modal } from '@/controls/Modal';
import { useAction } from '@/controls/useAction';
import type { SavePlan } from '@/offers/plan/actionPlansState';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { PLAN_DIALOG_LAYER } from '@/offers/sections/PlanSectionModal';
import type { RuleLists } from '@/offers/sections/RuleList';
import type { EstrategiaComercial } from '@/offers/strategies/strategyTemplates';
import styles from './ActionPlanWizard.module.css';
import { ConfigurationStep } from './ConfigurationStep';
import { ReviewStep } from './ReviewStep';
import { RulesStep } from './RulesStep';
import { StrategyStep } from './StrategyStep';
import {
  buildWizardPlan,
  emptyWizardDraft,
  STARTING_VALUES,
  type WizardDraft,
} from './wizardDraft';

export interface ActionPlanWizardProps extends RuleLists {
  onClose: () => void;
  /** Called with a complete new plan that carries an id of its own; the host closes the wizard once it is stored. */
  onSave: SavePlan;
}

/**
 * The length decides which step is last. The step bodies below are tied to the numbers 1 to 3 and
 * to the last place, so a new name also needs its own body and a look at those numbers.
 */
const STEPS = ['Estrategia', 'Configuración', 'Reglas', 'Revisión'];

const newPlanId = () => String(Date.now());

/** Creates a plan in four steps. */
export function ActionPlanWizard({ onClose, onSave, ...lists }: ActionPlanWizardProps) {
  // Counts from 1, unlike the array places of STEPS.
  const [step, setStep] = useState(1);
  const [template, setTemplate] = useState<EstrategiaComercial | null>(null);
  const [draft, setDraft] = useState(emptyWizardDraft);
  /** Kept from the first press on: a second try stores the same plan. */
  const planId = useRef('');
  const progress = useRef<HTMLOListElement>(null);
  const { isBusy, run } = useAction();
  // Merges into the latest state, so several calls within one event all take effect. The merge is
  // shallow: a caller that changes beneficio has to pass the whole object.
  const onChange = (fields: Partial<WizardDraft>) => setDraft((last) => ({ ...last, ...fields }));
  const isLast = step === STEPS.length;

  // biome-ignore lint/correctness/useExhaustiveDependencies: each step opens at its top
  useEffect(() => {
    // The list comes first in the body, so aligning its lower edge with the bottom of the
    // scrolling area pulls the content back to its top.
    progress.current?.scrollIntoView({ block: 'end' });
  }, [step]);

  const goOn = () => {
    // Also narrows template to non-null for the lines that follow.
    if (!template) return window.alert('Selecciona una estrategia');
    // Values already in the draft are spread last and win over the starting ones: after going back
    // to step 1, a typed 6 is not reset to a starting 12. React applies this together with the
    // step change, so step 2 first renders with the values filled in.
    if (step === 1)
      onChange({ beneficio: { ...STARTING_VALUES.get(template.id), ...draft.beneficio } });
    if (step === 2 && !draft.nombre) return window.alert('El nombre es obligatorio');
    if (!isLast) return setStep(step + 1);
    planId.current = planId.current || newPlanId();
    run(() => onSave(buildWizardPlan(planId.current, template, draft)));
  };

  // Places count from 0 and steps from 1: on step 2, places 0 and 1 are marked as reached and
  // place 1 is the current one. Undefined leaves the attribute out altogether, so a style can test
  // for its mere presence.
  return (
    <Modal
      open
      onClose={onClose}
      title="Crear Plan de Acción"
      subtitle={`Paso ${step} de ${STEPS.length}`}
      maxWidth="1000px"
      zIndex={PLAN_DIALOG_LAYER}
      footer={
        <div className={styles.buttons}>
          {step > 1 && (
            <button
              className="btn"
              type="button"
              disabled={isBusy}
              onClick={() => setStep(step - 1)}
            >
              Anterior
            </button>
          )}
          <button className="btn" type="button" onClick={() => onClose()}>
            Cancelar
          </button>
          <button className="btn primary" type="button" disabled={isBusy} onClick={goOn}>
            {isLast ? 'Crear Plan' : 'Siguiente'}
          </button>
        </div>
      }
    >
      <div className={`${dialog.body} ${styles.steady}`}>
        <ol ref={progress} className={styles.progress}>
          {STEPS.map((name, place) => (
            <li
              key={name}
              data-reached={place < step || undefined}
              aria-current={place + 1 === step ? 'step' : undefined}
            >
              {place + 1}. {name}
            </li>
          ))}
        </ol>
        {step === 1 && <StrategyStep chosen={template} onChoose={setTemplate} />}
        {step === 2 && template && (
          <ConfigurationStep {...{ draft, onChange, template }} catalogo={lists.catalogo} />
        )}
        {step === 3 && <RulesStep {...{ draft, onChange, lists }} />}
        {isLast && template && <ReviewStep {...{ draft, template, lists }} />}
      </div>
    </Modal>
  );
}
