import { doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import type { DocumentWrite } from '@/core/documents/writeAtomically';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { underscored } from '@/intelligence/audit-log/auditValues';
import { deleteAuditRecords, isBeingDeleted } from '@/intelligence/audit-log/deletedAuditRecords';
import type { StateActionRow } from '@/intelligence/audit-log/state-actions/stateActionRecords';
import {
  APPROVAL_ORIGINS,
  FALLBACK_ROW,
} from '@/intelligence/audit-log/state-actions/stateActionRules';
import { AUDIT_TRAIL } from '@/intelligence/audit-log/storedAuditRecords';

const reopening = (orderId: string): DocumentWrite => ({
  action: 'update',
  document: doc(db, 'pedidos', requireDocumentId(orderId)),
  fields: { novedadGestionada: false, novedadGestionadaAt: null, updatedAt: serverTimestamp() },
});

/** Asks first. Deleting an approval reopens the order's incident, in the same write. Tells the outcome. */
export function deleteStateAction({ id, pedidoId, origen, settlementKey }: StateActionRow): void {
  const hasEntry = !id.startsWith(FALLBACK_ROW);
  const reopens = pedidoId !== '-' && APPROVAL_ORIGINS.includes(underscored(origen));
  const ids = [...(hasEntry ? [id] : []), ...(reopens ? [settlementKey] : [])];
  if (ids.every(isBeingDeleted)) return;

  confirmAction('¿Eliminar este registro de gestión?', async () => {
    try {
      const writes = reopens ? [reopening(pedidoId)] : [];
      if (hasEntry) writes.push({ action: 'delete', document: doc(db, AUDIT_TRAIL, id) });
      await deleteAuditRecords(ids, writes);
      showSuccessAlert(
        reopens ? 'Gestión eliminada y novedad reabierta en Novedades.' : 'Gestión eliminada.',
      );
    } catch (error) {
      console.warn('[bitacora]', error);
      showErrorAlert('No se pudo eliminar la gestión.');
    }
  });
}
