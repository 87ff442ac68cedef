import { useRef } from 'react';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { alertAndLog, useAction } from '@/controls/useAction';
import type { AttemptId } from '@/controls/useAttemptId';
import { useLatestRef } from '@/controls/useLatestRef';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { confirmAction, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { SavePlan } from '@/offers/plan/actionPlansState';
import { recordForUpdate } from '@/offers/plan/planEditing';
import type { PlanFormState } from '@/offers/plan/planForm';
import type { Oferta } from '@/offers/record/oferta';
import { completeComboCandado } from '@/offers/record/offerBenefit';
import { deleteOffer, PlanGoneError, saveOffer, switchOffer } from '@/offers/record/saveOffer';

interface PlanWritesInput {
  ofertas: Oferta[];
  setOfertas: SaveShared<Oferta[]>;
  /** The form as it was loaded. */
  opened: PlanFormState | undefined;
  /** Of the draft in the form. */
  draftId: AttemptId;
  onSaved(plan: Oferta): void;
  onSwitched(id: string, activo: boolean): void;
  onDeleted(id: string): void;
}

const MIRROR_FAILED =
  'El cambio se guardó, pero no se pudo actualizar la copia de la lista de planes.';

const tellSaveFailure = (error: unknown) =>
  alertAndLog(
    error instanceof PlanGoneError ? error.message : 'OFERTAS_SAVE_ERROR',
    'No se pudo guardar el plan.',
  )(error);

/** The three writes of the plans screen. Without the right to one, nothing happens. */
export function usePlanWrites(input: PlanWritesInput) {
  const { has } = usePermissions();
  const { run } = useAction();
  // A write ends in a later drawing than it began in, and goes on from the list as it stands then.
  const latest = useLatestRef(input);
  const switching = useRef(new Set<string>());
  /** The wizard's plan stays a creation when the list brings it before any answer has. */
  const unconfirmedId = useRef('');

  const findListed = (id: string | undefined) =>
    latest.current.ofertas.find((plan) => plan.id === id);

  /** The plan in the form is a stored one, also when the list has lost it or hasn't brought it yet. */
  const isOpened = (id: string | undefined) => !!id && id === latest.current.opened?.id;

  const publish = (change: (plans: Oferta[]) => Oferta[], success?: string) => {
    const { ofertas, setOfertas } = latest.current;
    return setOfertas(change(ofertas)).then(
      () => success && showSuccessAlert(success),
      () => showWarningAlert(MIRROR_FAILED),
    );
  };

  const store = async (given: Partial<Oferta>, listed: Oferta | undefined) => {
    const { opened, draftId } = latest.current;
    const isFromForm = listed && opened && opened.id === listed.id;
    const record = completeComboCandado(
      isFromForm ? recordForUpdate(given, opened, listed) : given,
    );
    const isStored = listed || isOpened(record.id);
    const newId = isStored ? undefined : record.id || draftId.take();
    unconfirmedId.current = newId ?? '';
    const id = await saveOffer(record, newId);
    unconfirmedId.current = '';

    const saved = { ...findListed(id), ...stripUndefinedDeep(record), id };
    await publish(
      (plans) =>
        findListed(id) ? plans.map((plan) => (plan.id === id ? saved : plan)) : [...plans, saved],
      isStored ? 'Plan de Acción Actualizado' : 'Plan de Acción Creado',
    );
    // Another plan may have been opened while the answer was on its way.
    if (latest.current.opened === opened) latest.current.onSaved(saved);
  };

  const handleSaveOffer: SavePlan = async (record) => {
    const isRepeat = record.id === unconfirmedId.current && !isOpened(record.id);
    const listed = isRepeat ? undefined : findListed(record.id);
    if (!has(listed || isOpened(record.id) ? 'ofertas:editar' : 'ofertas:crear')) return false;
    return run(() => store(record, listed), tellSaveFailure);
  };

  const switchPlan = async (listed: Oferta) => {
    const { id } = listed;
    const activo = !listed.activo;
    await switchOffer(id, activo);
    latest.current.onSwitched(id, activo);
    await publish((plans) => plans.map((plan) => (plan.id === id ? { ...plan, activo } : plan)));
  };

  const handleToggleActive = async (id: string) => {
    const listed = findListed(id);
    if (!listed || !has('ofertas:activar_desactivar') || switching.current.has(id)) return;
    switching.current.add(id);
    await switchPlan(listed).catch(
      alertAndLog('OFERTAS_STATUS_CHANGE_ERROR', 'No se pudo cambiar el estado del plan.'),
    );
    switching.current.delete(id);
  };

  const remove = async (id: string) => {
    await deleteOffer(id);
    latest.current.onDeleted(id);
    await publish((plans) => plans.filter((plan) => plan.id !== id), 'OFERTAS_DELETE_SUCCESS');
  };

  const handleDelete = (id: string) => {
    if (!has('ofertas:eliminar')) return;
    confirmAction('OFERTAS_DELETE_CONFIRM', () =>
      remove(id).catch(alertAndLog('OFERTAS_DELETE_ERROR', 'No se pudo eliminar el plan.')),
    );
  };

  return { handleSaveOffer, handleToggleActive, handleDelete };
}
