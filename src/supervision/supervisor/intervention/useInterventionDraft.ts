/*
 * Keeps the draft of one intervention and saves it on request. A save finds the targets, stops
 * with an alert if something is missing, then stores the fields under the supervisor's id and
 * reports back through onSaved. Neither the draft nor the moment of the first try is cleared on
 * success, so a further intervention needs a newly mounted hook.
 */
import { useRef, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import { saveVendedorSummary } from '@/core/services/dailySummaries';
import type { AdminUser } from '@/core/users/adminUsers';
import {
  BLANK_INTERVENTION,
  findTargets,
  type InterventionDraft,
  interventionRefusal,
  toInterventionFields,
} from './interventionDraft';

export interface InterventionInput {
  supervisorId: string;
  supervisorName: string;
  clientes: Cliente[];
  vendedores: AdminUser[];
  onSaved(): void;
}

const refuse = (text: string) => showErrorAlert('GENERIC_ERROR_GUARDAR', [text]);

/** One intervention; every try to save it names the same document. */
export function useInterventionDraft({
  supervisorId,
  supervisorName,
  clientes,
  vendedores,
  onSaved,
}: InterventionInput) {
  const [draft, setDraft] = useState(BLANK_INTERVENTION);
  const saving = useAction();
  // A ref, since the moment is needed only inside save and a change of it needs no new render.
  const firstTry = useRef<Date | null>(null);

  const change = (part: Partial<InterventionDraft>) =>
    setDraft((earlier) => ({ ...earlier, ...part }));
  const save = () =>
    saving.run(async () => {
      const targets = findTargets(draft, vendedores, clientes);
      const refusal = interventionRefusal(draft, targets);
      if (refusal) return refuse(refusal);
      // Set only once a draft passes the checks, then reused. If the first try fails at 23:59 and
      // the next runs after midnight, fecha and docId still come from the first, so no second
      // document arises.
      const moment = firstTry.current ?? new Date();
      firstTry.current = moment;
      const fecha = todayLocalISODate(moment);
      const isSaved = await saveVendedorSummary({
        ...toInterventionFields(draft, targets),
        docId: `${supervisorId}_${fecha}_${moment.getTime()}`,
        vendedorId: supervisorId,
        usuarioNombre: supervisorName,
        fecha,
      });
      if (!isSaved) return refuse('No se pudo guardar la gestión de intervención.');
      showSuccessAlert('Gestión de intervención guardada correctamente.');
      onSaved();
    });

  return { draft, change, save, isBusy: saving.isBusy };
}
