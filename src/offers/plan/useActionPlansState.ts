import { useState } from 'react';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { useAttemptId } from '@/controls/useAttemptId';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { showWarningAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Producto } from '@/core/records/producto';
import type { ActionPlansActions, ActionPlansState } from '@/offers/plan/actionPlansState';
import { type PlanEditing, startEditing, withSectionResult } from '@/offers/plan/planEditing';
import { emptyPlanForm, type PlanFormState } from '@/offers/plan/planForm';
import type { PlanModalKey } from '@/offers/plan/planModalKeys';
import { usePlanMasterLists } from '@/offers/plan/usePlanMasterLists';
import { usePlanWrites } from '@/offers/plan/usePlanWrites';
import type { Oferta } from '@/offers/record/oferta';

export interface ActionPlansInput {
  ofertas: Oferta[];
  /** Writes the mirror of all plans, never a plan itself. */
  setOfertas: SaveShared<Oferta[]>;
  catalogo: Producto[];
}

export interface ActionPlans {
  state: ActionPlansState;
  actions: ActionPlansActions;
}

/** The state of the plans screen and its only way to the database. Both values stay the same while nothing in them changes. */
export function useActionPlansState({
  ofertas,
  setOfertas,
  catalogo,
}: ActionPlansInput): ActionPlans {
  const { has } = usePermissions();
  const masterLists = usePlanMasterLists();
  const draftId = useAttemptId();
  const [editing, setEditing] = useState<PlanEditing | null>(null);
  const [activeModal, setActiveModal] = useState<PlanModalKey | null>(null);
  const [showWizard, setShowWizard] = useState(false);
  const hasPlan = editing !== null;

  const prepareEdit = (plan?: Oferta | null) => {
    draftId.settle();
    setEditing(plan ? startEditing(plan) : null);
  };
  const changeForm = (change: (form: PlanFormState) => PlanFormState) =>
    setEditing((current) => current && { ...current, form: change(current.form) });

  const { handleSaveOffer, handleToggleActive, handleDelete } = usePlanWrites({
    ofertas,
    setOfertas,
    opened: editing?.opened,
    draftId,
    onSaved: prepareEdit,
    onSwitched: (id, activo) =>
      setEditing((current) =>
        current?.plan.id === id ? withSectionResult(current, { activo }) : current,
      ),
    onDeleted: (id) => setEditing((current) => (current?.plan.id === id ? null : current)),
  });

  const actions: ActionPlansActions = {
    prepareEdit,
    setEditingOffer: prepareEdit,
    handleSaveOffer,
    handleToggleActive,
    handleDelete,
    setActiveModal,
    setShowWizard,
    handleUpdateOfferState: (patch) =>
      setEditing((current) => current && withSectionResult(current, patch)),
    handleInputChange: ({ target: { name, value } }) =>
      changeForm((form) => ({ ...form, [name]: value })),
    handleUpdateBeneficio: (key, value) =>
      changeForm((form) => ({
        ...form,
        beneficio: stripUndefinedDeep({ ...form.beneficio, [key]: value }),
      })),
    openModal: (key) => {
      if (key !== 'ofertaform_new') {
        if (hasPlan) setActiveModal(key);
        else showWarningAlert('OFERTAS_NO_SELECTION');
      } else if (has('ofertas:crear')) {
        prepareEdit();
        setActiveModal(null);
        setShowWizard(true);
      }
    },
  };

  const today = useWorkingDate();
  const state: ActionPlansState = {
    ...masterLists,
    editingOffer: editing?.plan ?? null,
    formState: editing?.form ?? emptyPlanForm(catalogo, today),
    selectedOfferId: editing?.plan.id || null,
    activeModal,
    showWizard,
  };
  return { state, actions };
}
