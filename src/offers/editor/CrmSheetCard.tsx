/*
 * Draws the card from which a plan is created: a summary, the sales texts, the feedback question,
 * the duplicate check and a row of fixed figures. The card keeps no copy of the plan. An edit goes
 * out through `onUpdate`, and the new value comes back in `offer`. The button first looks for a
 * gap in the plan: a gap raises an alert, and without one `onSave` runs through `useAction`, whose
 * busy flag disables the button.
 */
import { Phone, Send } from 'lucide-react';
import { useAction } from '@/controls/useAction';
import { showErrorAlert } from '@/core/messages/alertService';
import type { PlanFieldChange, PlanFormState } from '@/offers/plan/planForm';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { type Choice, OptionField, TextField } from '@/offers/sections/PlanFields';
import { PlanSummary } from './PlanSummary';

export interface CrmSheetCardProps {
  offer: PlanFormState;
  onUpdate: (change: PlanFieldChange) => void;
  /** Called once rules, limits, sales argument and key points are there. */
  onSave: () => Promise<void>;
  /** Given on narrow screens only; the sheet then has a close button. */
  onClose?: () => void;
}

const HISTORY_CHECKS: Choice[] = [
  ['NO', 'Sin validación'],
  ['SI', 'Evitar duplicados'],
];

/** A plan that isn't running yet has no figures. */
const FOLLOW_UP = [
  ['Conversión', '0%'],
  ['Adquisiciones', '0'],
  ['Impactos', '0'],
];

/**
 * Gives the message for the first missing part, or null when the plan can go out. The order of the
 * tests decides what the user reads: a plan with neither a limit nor key points hears about the
 * limit only. Both lists must be arrays, while the two texts may be absent.
 */
function firstGap(plan: PlanFormState): string | null {
  if (plan.regla_activacion.length === 0)
    return 'El plan debe tener al menos una Regla de Activación.';
  if (plan.limite_uso.length === 0) return 'El plan debe tener al menos un Límite de Uso.';
  // Trimmed first, so a text of nothing but spaces or line breaks counts as missing.
  if (!plan.argumento?.trim()) return 'El Argumento de Venta es obligatorio.';
  return plan.puntos_clave?.trim() ? null : 'Los Puntos Clave son obligatorios.';
}

/** What the field force needs to sell the plan, and the button that creates it. */
export function CrmSheetCard({ offer, onUpdate, onSave, onClose }: CrmSheetCardProps) {
  const { isBusy, run } = useAction();
  // Builds the change handler of one field, in the shape of an input event.
  // `setter('argumento')('abc')` calls `onUpdate` with `{ target: { name: 'argumento', value:
  // 'abc' } }`.
  const setter = (name: keyof PlanFormState) => (value: string) =>
    onUpdate({ target: { name, value } });
  // The field may hold a boolean or the option's text. True and 'SI' both select 'SI'; anything
  // else, undefined included, selects 'NO'.
  const avoidsRepeats = offer.validar_historico === true || offer.validar_historico === 'SI';
  const launch = () => {
    // Checked at the click, with the button left enabled, so that the alert can name what is
    // lacking.
    const gap = firstGap(offer);
    if (gap) showErrorAlert(gap);
    else run(onSave);
  };
  return (
    <section className="card">
      <header className="card-header">
        <Phone aria-hidden="true" />
        <h2 className="card-title">Ficha CRM</h2>
        {onClose && (
          <button className="icon-btn" type="button" aria-label="Cerrar" onClick={() => onClose()}>
            ✕
          </button>
        )}
      </header>
      <div className={`card-content ${dialog.stack}`}>
        <PlanSummary plan={offer} />
        <TextField
          label="ARGUMENTO DE VENTA"
          rows={3}
          placeholder="Argumento principal para el vendedor..."
          value={offer.argumento}
          onChange={setter('argumento')}
        />
        <TextField
          label="PUNTOS CLAVE (BULLETS)"
          rows={3}
          placeholder={'- Punto 1\n- Punto 2'}
          value={offer.puntos_clave}
          onChange={setter('puntos_clave')}
        />
        <div className={dialog.fields}>
          <TextField
            isWide
            label="FEEDBACK (PREGUNTA)"
            placeholder="Ej: ¿Reacción al precio?"
            value={offer.pregunta_feedback}
            onChange={setter('pregunta_feedback')}
          />
          <OptionField
            isWide
            label="FRECUENCIA (HISTÓRICO)"
            options={HISTORY_CHECKS}
            value={avoidsRepeats ? 'SI' : 'NO'}
            onChange={setter('validar_historico')}
          />
        </div>
        <div className={dialog.box}>
          <h3>Métricas de Seguimiento</h3>
          <dl className="figures">
            {FOLLOW_UP.map(([name, figure]) => (
              <div key={name}>
                <dt>{name}</dt>
                <dd>{figure}</dd>
              </div>
            ))}
          </dl>
        </div>
      </div>
      <div className="action-bar">
        <button className="btn primary" type="button" disabled={isBusy} onClick={launch}>
          <Send aria-hidden="true" />
          ACCIONAR PLAN
        </button>
      </div>
    </section>
  );
}
