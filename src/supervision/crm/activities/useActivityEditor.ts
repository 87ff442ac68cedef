import { useEffect, useEffectEvent, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { CrmActividad } from '@/core/records/crmRecords';
import type { VisitaCliente } from '@/core/records/visitRecords';
import {
  type ActivityFormValues,
  inVisitState,
  newActivityForm,
  splitDateTime,
  toActivityForm,
  withLinkedVisit,
} from '@/supervision/crm/activities/activityForm';
import { findLinkedMerchandiserVisit } from '@/supervision/crm/activities/linkedVisit';
import { resolveActivity } from '@/supervision/crm/activities/resolveActivity';
import { saveActivity } from '@/supervision/crm/activityService';
import { findMissingClientOrTitle } from '@/supervision/crm/clientAndTitle';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';

/** The state of one opening of the activity form; `stored` is null for a new activity. */
export function useActivityEditor(stored: CrmActividad | null, onSaved: () => void) {
  const { write, defaultOwner } = useCrmScreen();
  const [form, setForm] = useState(() =>
    stored ? toActivityForm(stored) : newActivityForm(defaultOwner),
  );
  // A time may be chosen before its day.
  const [time, setTime] = useState(splitDateTime(form.fecha).time);
  const [isStateChosen, setIsStateChosen] = useState(false);
  const saving = useAction();
  const attempt = useAttemptId();
  const change = (values: Partial<ActivityFormValues>) =>
    setForm((last) => ({ ...last, ...values }));

  const takeVisit = useEffectEvent((visit: VisitaCliente) =>
    setForm((last) =>
      last.tipo === 'VISITA'
        ? withLinkedVisit(last, visit, { users: write.users, isStateChosen })
        : last,
    ),
  );
  useEffect(() => {
    if (!stored) return;
    findLinkedMerchandiserVisit(toActivityForm(stored), stored.id).then(
      (visit) => visit && takeVisit(visit),
      // The save looks again, and tells its failure.
      () => {},
    );
  }, [stored]);

  const save = async () => {
    const missing = findMissingClientOrTitle(form) || (form.fecha ? '' : 'La fecha es obligatoria');
    if (missing) return showErrorAlert(missing);
    const resolved = await resolveActivity(write, form, { stored, isStateChosen });
    if (!resolved) return showErrorAlert('Debes seleccionar un cliente válido para la visita');
    await saveActivity(write, resolved, { id: stored ? stored.id : attempt.take(), stored });
    showSuccessAlert(stored ? 'Actividad actualizada' : 'Actividad creada');
    onSaved();
  };

  return {
    form,
    change,
    moment: { day: splitDateTime(form.fecha).day, time },
    chooseMoment(next: { day: string; time: string }) {
      setTime(next.time);
      change({ fecha: next.day && `${next.day}T${next.time || '00:00'}` });
    },
    chooseState(state: string) {
      setIsStateChosen(true);
      change(inVisitState(state));
    },
    isSaving: saving.isBusy,
    save: () => saving.run(save, 'No fue posible guardar la actividad.'),
  };
}
