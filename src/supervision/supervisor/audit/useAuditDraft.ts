/*
 * Holds the answers of an audit in progress and takes them through to storage. Edits go through
 * change, answer and choosePhoto, and the score is worked out again from the checklist at each
 * render. finish checks the draft and asks for confirmation; only then does store upload the
 * photo, build the record, save it and call onSaved.
 */
import { useRef, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { computeAuditScore } from '../auditScore';
import { saveAudit, uploadAuditPhoto } from '../saveAudit';
import {
  type AuditDraft,
  type AuditTarget,
  type AuditType,
  auditRefusal,
  blankAudit,
  photoRefusal,
  toAuditRecord,
} from './auditDraft';

export interface AuditInput {
  type: AuditType;
  target: AuditTarget;
  supervisorId: string;
  onSaved(): void;
}

/** One audit of one target. */
export function useAuditDraft({ type, target, supervisorId, onSaved }: AuditInput) {
  const [draft, setDraft] = useState(() => blankAudit(type));
  const saving = useAction();
  const attempt = useAttemptId();
  // Last photo uploaded, with its address. If saving fails after the upload, the next try finds
  // the same File here and skips the upload; another File is uploaded anew.
  const uploaded = useRef<{ photo: File; address: string } | null>(null);
  const score = computeAuditScore(draft.checklist);

  const change = (part: Partial<AuditDraft>) => setDraft((earlier) => ({ ...earlier, ...part }));
  // Works from the earlier state, so two answers given before the next render both stay.
  const answer = (id: string, valor: boolean | number) =>
    setDraft((earlier) => ({
      ...earlier,
      checklist: earlier.checklist.map((item) => (item.id === id ? { ...item, valor } : item)),
    }));
  const choosePhoto = (photo: File | null) => {
    // A refused photo leaves the earlier choice in the draft; null passes without a check and
    // clears it.
    const refusal = photo ? photoRefusal(photo) : '';
    if (refusal) showErrorAlert(refusal);
    else change({ photo });
  };

  const addressOf = async (photo: File) => {
    if (uploaded.current?.photo === photo) return uploaded.current.address;
    const address = await uploadAuditPhoto(target.id, photo);
    uploaded.current = { photo, address };
    return address;
  };
  const store = async () => {
    // The upload has to come first, since the record carries the photo's address.
    const fotoUrl = draft.photo ? await addressOf(draft.photo) : undefined;
    const record = toAuditRecord(draft, target, {
      tipo: type,
      supervisorId,
      fecha: todayLocalISODate(),
      fotoUrl,
    });
    await saveAudit(record, { auditId: attempt.take(), clientDocumentId: target.clientDocumentId });
    showSuccessAlert('AUDITORIA_GUARDADA_EXITO', [`Score: ${score}`]);
    onSaved();
  };
  const finish = () => {
    const refusal = auditRefusal(type, draft);
    if (refusal) return showErrorAlert(refusal);
    confirmAction(`Confirmar auditoría con score ${score}/100`, async () => {
      await saving.run(store, (error) => {
        console.error('Error guardando auditoría:', error);
        showErrorAlert('Falló al guardar auditoría');
      });
    });
  };

  return { draft, score, isBusy: saving.isBusy, change, answer, choosePhoto, finish };
}
