import type { ReactNode } from 'react';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { Logro } from '@/core/records/logro';
import type { Producto } from '@/core/records/producto';
import { ClientBenefitsEditor } from '@/offers/editor/ClientBenefitsEditor';
import { PlanEditor } from '@/offers/editor/PlanEditor';
import { AchievementsModal } from '@/offers/goals/AchievementsModal';
import { GeneralGoalsEditor } from '@/offers/goals/GeneralGoalsEditor';
import { OfferDetailModal } from '@/offers/list/OfferDetailModal';
import { BenefitMechanicsModal } from '@/offers/mechanics/BenefitMechanicsModal';
import type { ActionPlansActions, ActionPlansState } from '@/offers/plan/actionPlansState';
import { planWithForm } from '@/offers/plan/planEditing';
import { SECTION_MODAL_KEYS, type SectionModalKey } from '@/offers/plan/planModalKeys';
import type { PlanTypeEntry } from '@/offers/record/namedItem';
import type { Oferta } from '@/offers/record/oferta';
import { ActivationRulesEditor } from '@/offers/sections/ActivationRulesEditor';
import { PlanCombinabilityEditor } from '@/offers/sections/PlanCombinabilityEditor';
import { PlanDatesEditor } from '@/offers/sections/PlanDatesEditor';
import { PlanDescriptionEditor } from '@/offers/sections/PlanDescriptionEditor';
import { PlanLabelEditor } from '@/offers/sections/PlanLabelEditor';
import { UsageLimitsEditor } from '@/offers/sections/UsageLimitsEditor';
import { ActionPlanWizard } from '@/offers/wizard/ActionPlanWizard';

/** What the plans screen hands to its modals. */
export interface ActionPlanModalsCommonProps {
  catalogo: Producto[];
  /** Names a plan's `tipo`. */
  tiposOfertas: readonly PlanTypeEntry[];
  ofertas: Oferta[];
  logros: readonly Logro[];
}

export interface ActionPlanModalsProps {
  state: ActionPlansState;
  actions: ActionPlansActions;
  commonProps: ActionPlanModalsCommonProps;
  /** The plan editor opens for a plan without an id too: a suggested one. */
  showsDraft?: boolean;
}

/** Shows the modals that the state names, over the whole page. */
export function ActionPlanModals({
  state,
  actions,
  commonProps,
  showsDraft,
}: ActionPlanModalsProps) {
  const {
    activeModal,
    showWizard,
    editingOffer,
    formState,
    segmentos,
    canales,
    rutas,
    listasPrecios,
  } = state;
  const { setActiveModal, setShowWizard, handleSaveOffer, handleInputChange } = actions;
  const { catalogo, tiposOfertas, ofertas, logros } = commonProps;
  const lists = { catalogo, segmentos, canales, rutas, listasPrecios };

  const close = () => setActiveModal(null);
  const closeWizard = () => {
    setShowWizard(false);
    close();
  };
  const saveFromWizard = async (plan: Partial<Oferta>) => {
    const isStored = await handleSaveOffer(plan);
    if (isStored) closeWizard();
    return isStored;
  };

  const plan = editingOffer && planWithForm(editingOffer, formState);
  const section = SECTION_MODAL_KEYS.find((key) => key === activeModal);
  const hasEditor =
    !showWizard && (editingOffer?.id || showsDraft) && (section || activeModal === 'ofertaform');

  return (
    <>
      {showWizard ? (
        <ActionPlanWizard {...lists} onClose={closeWizard} onSave={saveFromWizard} />
      ) : null}
      {plan && hasEditor ? (
        <PlanEditor
          key={plan.id}
          isHidden={section !== undefined}
          onClose={close}
          formState={formState}
          hSE={handleSaveOffer}
          hCC={handleInputChange}
          tiposOfertas={tiposOfertas}
          catalogo={catalogo}
          handleOpenModal={actions.openModal}
          scriptData={{ context: plan.script_context ?? '', script: plan.script_content ?? '' }}
          onUpdateScript={({ context, script }) =>
            actions.handleUpdateOfferState({ script_context: context, script_content: script })
          }
        />
      ) : null}
      {plan && section ? (
        <SectionEditor
          key={`${plan.id} ${section}`}
          section={section}
          plan={plan}
          state={state}
          actions={actions}
          commonProps={commonProps}
        />
      ) : null}
      {activeModal === 'logros_superacion' && (
        <AchievementsModal ofertas={ofertas} logros={logros} onClose={close} />
      )}
      {editingOffer && activeModal === 'ver_oferta' ? (
        <OfferDetailModal
          {...lists}
          oferta={editingOffer}
          tiposOfertas={tiposOfertas}
          onClose={close}
        />
      ) : null}
    </>
  );
}

interface SectionEditorProps extends ActionPlanModalsProps {
  section: SectionModalKey;
  /** With the form laid over it. */
  plan: Oferta;
}

function SectionEditor({ section, plan, state, actions, commonProps }: SectionEditorProps) {
  const { formState, showWizard, segmentos, canales, rutas, listasPrecios } = state;
  const { setActiveModal, handleUpdateOfferState, handleUpdateBeneficio } = actions;
  const { catalogo, tiposOfertas, ofertas } = commonProps;
  const back = () => setActiveModal(showWizard ? null : 'ofertaform');
  const editing = { currentOferta: plan, setCurrentOferta: handleUpdateOfferState, onClose: back };

  const editors: Record<SectionModalKey, ReactNode> = {
    descripcion: <PlanDescriptionEditor {...editing} />,
    fecha: <PlanDatesEditor {...editing} />,
    etiqueta: <PlanLabelEditor {...editing} />,
    combinacion: <PlanCombinabilityEditor {...editing} ofertas={ofertas} />,
    beneficios_cliente: <ClientBenefitsEditor {...editing} />,
    limiteuso: <UsageLimitsEditor {...editing} />,
    retos: <GeneralGoalsEditor {...editing} />,
    reglas: (
      <ActivationRulesEditor
        {...{ catalogo, segmentos, canales, rutas, listasPrecios }}
        gruposInicial={formState.regla_activacion}
        operadorInicial={formState.operadorRegla}
        onSave={(regla_activacion, operadorRegla) => {
          handleUpdateOfferState({ regla_activacion, operadorRegla });
          showSuccessAlert('OFERTAS_RULE_SAVED');
        }}
        onClose={back}
      />
    ),
    beneficios: (
      <BenefitMechanicsModal
        editingOffer={plan}
        tiposOfertas={tiposOfertas}
        catalogo={catalogo}
        handleUpdateBeneficio={handleUpdateBeneficio}
        onClose={back}
      />
    ),
  };
  return editors[section];
}
