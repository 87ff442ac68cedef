import type { DocumentReference } from 'firebase/firestore';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { noteDeletion } from '@/core/live/followedList';
import { confirmAction, showErrorAlert } from '@/core/messages/alertService';

/** Asks first and returns at once; `onDeleted` follows when the server has deleted the document. */
export function confirmDeletion(
  document: DocumentReference,
  texts: { question: string; failure: string },
  onDeleted?: () => void,
): void {
  confirmAction(texts.question, () =>
    writeAtomically([{ action: 'delete', document }]).then(
      () => {
        noteDeletion(document);
        onDeleted?.();
      },
      (error) => {
        console.error(error);
        showErrorAlert(texts.failure);
      },
    ),
  );
}
