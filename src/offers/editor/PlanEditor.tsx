/*
 * Puts the same plan tabs into two frames: a dialog that saves the plan itself, and a page panel
 * that leads on to the CRM sheet. Both take their content from `usePlanTabs`, which looks up the
 * plan's type and picks the element of the current tab. The dialog holds its own tab, while the
 * panel is told which one to show. Field edits leave through `hCC` and section dialogs open
 * through `handleOpenModal`, so the form's values stay with the parent.
 */
import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { useAction } from '@/controls/useAction';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { SavePlan } from '@/offers/plan/actionPlansState';
import type { PlanFieldChange, PlanFormState } from '@/offers/plan/planForm';
import type { PlanModalKey } from '@/offers/plan/planModalKeys';
import type { PlanTypeEntry } from '@/offers/record/namedItem';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { PLAN_DIALOG_LAYER } from '@/offers/sections/PlanSectionModal';
import type { GuiaAsesor } from '@/offers/strategies/sellerScripts';
import { ConfigurationTab } from './ConfigurationTab';
import styles from './PlanEditor.module.css';
import { PlanTabMenu } from './PlanTabMenu';
import { BenefitTab, GuideTab, InfoTab, TypeLine } from './PlanTextTabs';
import type { PlanEditorTab } from './planEditorTabs';

export interface PlanFormProps {
  formState: PlanFormState;
  /** Changes one field of the form. */
  hCC: (change: PlanFieldChange) => void;
  tiposOfertas: readonly PlanTypeEntry[];
  catalogo: Producto[];
  handleOpenModal: (key: PlanModalKey) => void;
  scriptData: GuiaAsesor;
  onUpdateScript: (guide: GuiaAsesor) => void;
  onClose: () => void;
}

/**
 * What the tabs get: the form's props and the type already looked up, so that no tab has to search
 * `tiposOfertas` again.
 */
export interface PlanTabProps extends PlanFormProps {
  /** None for a `tipo` that is no strategy. */
  type: PlanTypeEntry | undefined;
}

/** Held above the tabs, so that a guide being written outlives another tab and a section's dialog. */
function usePlanTabs(props: PlanFormProps, tab: PlanEditorTab) {
  // Apart from the form: saving the plan does not send this draft. Only the guide's own save
  // button hands it to `onUpdateScript`.
  const [guideDraft, setGuideDraft] = useState<GuiaAsesor | null>(null);
  // Undefined when no entry has the plan's `tipo` as its id. The users of `type` must then fall
  // back on the form's own values.
  const type = props.tiposOfertas.find(({ id }) => id === props.formState.tipo);
  const shown = { ...props, type };
  // Creating these elements does not render them. React mounts only the one that is returned, so a
  // tab loses its local state when another takes its place.
  const tabs = {
    GENERAL: <ConfigurationTab {...shown} />,
    GUIA: <GuideTab {...shown} draft={guideDraft} onDraft={setGuideDraft} />,
    INFO: <InfoTab {...shown} />,
    BENEFICIO: <BenefitTab {...shown} />,
  };
  return { type, content: tabs[tab] };
}

export interface PlanEditorProps extends PlanFormProps {
  /** Saves the plan. */
  hSE: SavePlan;
  /** The dialog lies under a section editor: it shows nothing, and keeps its tab and its guide draft. */
  isHidden: boolean;
}

/** The dialog of a stored or a suggested plan. It closes once the plan is stored. */
export function PlanEditor({ hSE, isHidden, ...props }: PlanEditorProps) {
  // `formState` and `onClose` are read from `props` and not split off in the signature, because
  // `usePlanTabs` needs them in the full set.
  const { formState: form, onClose } = props;
  const [tab, setTab] = useState<PlanEditorTab>('GENERAL');
  const { type, content } = usePlanTabs(props, tab);
  const { isBusy, run } = useAction();
  // `hSE` answers whether the plan was stored. On a falsy answer the dialog stays open with what
  // was entered.
  const save = async () => {
    // The type's `grupo` wins over the one in the form, which stays only when the type is unknown
    // or has no group. The change is made in a copy, so the form itself is left as it is.
    if (await hSE({ ...form, grupo: type?.grupo ?? form.grupo })) onClose();
  };
  // Used as the title of a new plan. A plan with an id is titled 'Editar Plan' and carries this
  // line as its subtitle.
  const name = <TypeLine type={type} text={form.nombre || 'Configuración General'} />;
  return (
    <Modal
      open={!isHidden}
      onClose={onClose}
      title={form.id ? 'Editar Plan' : name}
      subtitle={form.id ? name : undefined}
      maxWidth="900px"
      zIndex={PLAN_DIALOG_LAYER}
      footer={
        <>
          <button className="btn" type="button" onClick={() => onClose()}>
            Cancelar
          </button>
          <button className="btn primary" type="button" disabled={isBusy} onClick={() => run(save)}>
            {form.id ? 'Actualizar Plan' : 'Crear Plan'}
          </button>
        </>
      }
    >
      <div className={`${dialog.body} ${styles.steady}`}>
        <PlanTabMenu
          active={tab}
          onSelect={setTab}
          onOpenGoals={() => props.handleOpenModal('retos')}
        />
        {content}
      </div>
    </Modal>
  );
}

interface InlinePlanEditorProps extends PlanFormProps {
  tab: PlanEditorTab;
  onGoToCRM(): void;
}

/** A new plan as a panel of the page; its CRM sheet stores it. */
export function InlinePlanEditor({ tab, onGoToCRM, ...props }: InlinePlanEditorProps) {
  // The heading and the buttons belong to the narrow layout. On a wide screen the panel draws the
  // tab's content alone, and `onGoToCRM` is not called from here.
  const isNarrow = useIsMobile();
  const { type, content } = usePlanTabs(props, tab);
  return (
    <section className="card">
      {isNarrow && type && (
        <header className="card-header">
          <h2 className="card-title">
            <TypeLine type={type} text={type.nombre} />
          </h2>
        </header>
      )}
      <div className={`card-content ${dialog.stack}`}>{content}</div>
      {isNarrow && (
        <div className="action-bar">
          <button className="btn" type="button" onClick={() => props.onClose()}>
            Cancelar
          </button>
          <button className="btn primary" type="button" onClick={() => onGoToCRM()}>
            Siguiente
          </button>
        </div>
      )}
    </section>
  );
}
