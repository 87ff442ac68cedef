/*
 * Shows everything known about one plan in a dialog laid over the page. Heading, facts, rules and
 * limits are turned into texts by helpers, and this component decides which sections appear. A
 * section whose data is missing is left out together with its title, except for the general
 * details, which are always there. Nothing is changed here; the only call back to the owner is
 * `onClose`.
 */
import { MessageCircle } from 'lucide-react';
import { useId } from 'react';
import { createPortal } from 'react-dom';
import { useDialogFocus } from '@/controls/useDialogFocus';
import { DetailSection } from '@/offers/list/DetailSection';
import { benefitFacts, challengeFacts, generalFacts } from '@/offers/list/offerDetailSections';
import { planHeading } from '@/offers/list/planHeading';
import { limitText, type PlanNameLists, ruleText } from '@/offers/list/planTermTexts';
import type { PlanTypeEntry } from '@/offers/record/namedItem';
import type { Oferta } from '@/offers/record/oferta';
import { readOfferBenefit } from '@/offers/record/offerBenefit';
import { readUsageLimits } from '@/offers/record/usageLimits';
import { StrategyIcon } from '@/offers/strategies/StrategyIcon';
import styles from './OfferDetailModal.module.css';

/**
 * The inherited name lists are optional; rules and products fall back to their stored codes
 * without them.
 */
export interface OfferDetailModalProps extends PlanNameLists {
  oferta: Oferta;
  onClose: () => void;
  /** Offer types or strategy templates. */
  tiposOfertas?: readonly PlanTypeEntry[];
}

/** One plan, read-only. Only its button closes it. */
export function OfferDetailModal({
  oferta,
  onClose,
  tiposOfertas,
  ...lists
}: OfferDetailModalProps) {
  // The ref goes on the panel, whose `tabIndex` of -1 lets code focus it without adding a tab
  // stop.
  const panel = useDialogFocus<HTMLDivElement>();
  // Joins the heading to `aria-labelledby`. A generated id stays unique even if two dialogs are
  // mounted.
  const titleId = useId();
  // `accent` reaches the stylesheet as the custom property `--plan-accent`.
  const { title, subtitle, icon, accent } = planHeading(oferta, tiposOfertas);
  // The first three fill the CRM section and the last two the adviser's guide. One filled field is
  // enough to show its section, since `DetailSection` drops facts without text.
  const { argumento, puntos_clave, pregunta_feedback, script_context, script_content } = oferta;
  // Computed before drawing because the length decides whether the section appears. `lists` holds
  // the props left over after the named ones, that is the name lists. Above the rules, 'OR' reads
  // as CUALQUIERA and any other operator, a missing one too, as TODAS.
  const rules = (oferta.regla_activacion ?? []).map((rule) => ruleText(rule, lists));
  const limits = readUsageLimits(oferta).map(limitText);

  // Rendering into `document.body` frees the overlay from clipping and stacking in the place where
  // it is used. React events still bubble to the React parents, so a click in here reaches a click
  // handler around this component.
  return createPortal(
    <div className={`modal-overlay ${styles.layer}`}>
      <div
        ref={panel}
        className={`modal ${styles.panel}`}
        style={{ '--plan-accent': accent }}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
      >
        <header className={styles.head}>
          <span className={styles.tile}>
            <StrategyIcon name={icon} />
          </span>
          <div>
            <h2 className="modal-title-text" id={titleId}>
              {title}
            </h2>
            <p>{subtitle}</p>
          </div>
          <span className={oferta.activo ? `pill ok ${styles.active}` : 'pill'}>
            {oferta.activo ? 'Activo' : 'Inactivo'}
          </span>
          <button
            type="button"
            className="modal-sheet-close"
            title="Cerrar"
            aria-label="Cerrar"
            onClick={() => onClose()}
          >
            ✕
          </button>
        </header>

        <div className="modal-content-new">
          <DetailSection title="Detalles Generales" facts={generalFacts(oferta)} />
          {Object.keys(readOfferBenefit(oferta)).length > 0 && (
            <DetailSection title="Beneficio" facts={benefitFacts(oferta, lists.catalogo)} />
          )}
          {oferta.retoInterno?.activo ? (
            <DetailSection title="Reto Interno" facts={challengeFacts(oferta)} />
          ) : null}
          {rules.length > 0 && (
            <DetailSection title="Reglas de Activación">
              <p className="badge">{`Operador: ${oferta.operadorRegla === 'OR' ? 'CUALQUIERA' : 'TODAS'}`}</p>
              <ol className={styles.rules}>{rules.map(asListItem)}</ol>
            </DetailSection>
          )}
          {limits.length > 0 && (
            <DetailSection title="Límites de Uso">
              <ul className={styles.limits}>{limits.map(asListItem)}</ul>
            </DetailSection>
          )}
          {argumento || puntos_clave || pregunta_feedback ? (
            <DetailSection
              title="Ficha CRM"
              facts={[
                { label: 'Argumento de Venta', text: argumento, look: 'wide' },
                { label: 'Puntos Clave', text: puntos_clave, look: 'wide' },
              ]}
            >
              {pregunta_feedback ? (
                <p className={styles.question}>
                  <MessageCircle size={18} aria-hidden="true" />
                  {pregunta_feedback}
                </p>
              ) : null}
            </DetailSection>
          ) : null}
          {script_context || script_content ? (
            <DetailSection
              title="Guía del Asesor"
              facts={[
                { label: 'Contexto', text: script_context, look: 'wide' },
                { label: 'Script Sugerido', text: script_content, look: 'wide' },
              ]}
            />
          ) : null}
        </div>
      </div>
    </div>,
    document.body,
  );
}

/** By place, since two rules may read the same. */
const asListItem = (text: string, place: number) => <li key={place}>{text}</li>;
