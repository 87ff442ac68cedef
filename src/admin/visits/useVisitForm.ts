import { useState } from 'react';
import type { SaveVisit } from '@/controls/app/handlerTypes';
import { useAction } from '@/controls/useAction';
import { isPhoto, NOT_A_PHOTO } from '@/core/files/photoUpload';
import { showErrorAlert } from '@/core/messages/alertService';
import type { AdminUser } from '@/core/users/adminUsers';

export interface VisitDraft {
  /** "" for the first merchandiser. */
  merchandiserId: string;
  /** YYYY-MM-DD. */
  date: string;
  /** HH:MM. */
  time: string;
  reason: string;
  comment: string;
  photo: File | null;
}

const EMPTY: VisitDraft = {
  merchandiserId: '',
  date: '',
  time: '',
  reason: '',
  comment: '',
  photo: null,
};

/** The visit that is being scheduled; what was typed stays until it is stored. */
export function useVisitForm(
  clientCode: string,
  merchandisers: readonly AdminUser[],
  onAddVisita: SaveVisit,
) {
  const [isOpen, setIsOpen] = useState(false);
  const [draft, setDraft] = useState(EMPTY);
  const saving = useAction();
  const merchandiserId = draft.merchandiserId || merchandisers[0]?.id || '';

  const findMistake = () => {
    if (!clientCode || !draft.date || !draft.reason) {
      return 'El cliente, la fecha y el motivo son obligatorios.';
    }
    if (!draft.comment.trim() && !draft.photo) {
      return 'Debe ingresar un comentario o seleccionar una imagen para la visita.';
    }
    return merchandiserId ? '' : 'Debe seleccionar un mercaderista para asignar la visita.';
  };

  return {
    isOpen,
    setIsOpen,
    draft: { ...draft, merchandiserId },
    change: (part: Partial<VisitDraft>) => setDraft((typed) => ({ ...typed, ...part })),
    /** False for a file that is no photo: the picker offers those, too. */
    choosePhoto(photo: File | null) {
      const isAccepted = !photo || isPhoto(photo);
      if (isAccepted) setDraft((typed) => ({ ...typed, photo }));
      else showErrorAlert(NOT_A_PHOTO);
      return isAccepted;
    },
    isSaving: saving.isBusy,
    async submitScheduledVisit() {
      const mistake = findMistake();
      if (mistake) {
        showErrorAlert(mistake);
        return;
      }

      const { date, time, reason, comment, photo } = draft;
      await saving.run(async () => {
        const isStored = await onAddVisita(
          merchandiserId,
          clientCode,
          date,
          time,
          reason,
          comment,
          photo,
        );

        if (!isStored) return;
        setDraft(EMPTY);
        setIsOpen(false);
      });
    },
  };
}
