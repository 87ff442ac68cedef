/*
 * Deletes entries of the manual change log, one or many, after the user confirms. Both exports
 * hand their ids and texts to askAndDelete, which returns at once and reports the result later
 * through an alert.
 */
import { doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { MAX_ATOMIC_WRITES, writeAtomically } from '@/core/documents/writeAtomically';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { deleteAuditRecords, isBeingDeleted } from '@/intelligence/audit-log/deletedAuditRecords';
import { CHANGE_LOG } from '@/products/costing/changeLog';

function askAndDelete(
  ids: readonly string[],
  texts: { question: string; done: string; failed: string },
): void {
  // Stops a second request for entries already on their way out. An empty list ends here too,
  // since `every` is true for it.
  if (ids.every(isBeingDeleted)) return;
  confirmAction(texts.question, async () => {
    try {
      // The ids leave the lists only after the write succeeds, so a failed deletion keeps its
      // rows.
      await deleteAuditRecords(ids, () =>
        writeAtomically(ids.map((id) => ({ action: 'delete', document: doc(db, CHANGE_LOG, id) }))),
      );
      showSuccessAlert(texts.done);
    } catch (error) {
      console.warn('[bitacora]', error);
      showErrorAlert(texts.failed);
    }
  });
}

/** Asks first, and tells the outcome. */
export function deleteManualLog(id: string): void {
  askAndDelete([id], {
    question: '¿Estás seguro de que quieres eliminar este registro?',
    done: 'Registro eliminado correctamente.',
    failed: 'No se pudo eliminar el registro.',
  });
}

/** All of them or none, also those that the search or the period hides. */
export function deleteSelectedManualLogs(selection: ReadonlySet<string>): void {
  // Splitting a larger selection into several writes would break the rule of all or none.
  if (selection.size > MAX_ATOMIC_WRITES) {
    showErrorAlert(`Selecciona como máximo ${MAX_ATOMIC_WRITES} registros para eliminar.`);
    return;
  }
  askAndDelete([...selection], {
    question: `¿Estás seguro de eliminar ${selection.size} registros seleccionados?`,
    done: 'Registros eliminados correctamente.',
    failed: 'Error al eliminar registros.',
  });
}
