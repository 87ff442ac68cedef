import { doc, serverTimestamp } from 'firebase/firestore';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { deleteDocument } from '@/core/documents/documentServices';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';

export interface VisitHandlers {
  /** Shows the outcome; never rejects. */
  onUpdateVisitaStatus(visitId: string, state: string): Promise<void>;
  /** Asks, deletes and reports. */
  onDeleteVisita(visitId: string): void;
}

const VISITS = 'clientes_visitas';

export function useVisitHandlers(app: AppHandlerContext): VisitHandlers {
  // Calls no hook, so the compiler has to be told to keep the handlers' identity.
  'use memo';
  const { visitas, registrarCambioLocal, currentActor } = app;

  const deleteVisit = async (visitId: string) => {
    try {
      await deleteDocument(visitId, VISITS);
      registrarCambioLocal('visitas', visitas.eliminarVisitaLocal(visitId).length);
      showSuccessAlert('GENERIC_SUCCESS_ELIMINAR', ['Visita eliminada.']);
    } catch (error) {
      showErrorAlert('GENERIC_ERROR_ELIMINAR', [getErrorText(error)]);
    }
  };

  return {
    async onUpdateVisitaStatus(visitId, state) {
      const { actorId, actorName } = currentActor();
      try {
        const document = doc(db, VISITS, requireDocumentId(visitId));
        const author = { updatedById: actorId, updatedByNombre: actorName };
        const fields = { estado: state, updatedAt: serverTimestamp(), ...author };
        await writeAtomically([{ action: 'update', document, fields }]);
        showSuccessAlert('GENERIC_SUCCESS_GUARDAR', [`Estado: ${state}`]);
      } catch (error) {
        showErrorAlert('GENERIC_ERROR_GUARDAR', [getErrorText(error)]);
      }
    },
    onDeleteVisita(visitId) {
      if (visitId) confirmAction('VISITA_ELIMINAR_CONFIRMAR', () => deleteVisit(visitId));
    },
  };
}
