import { doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { transact } from '@/core/documents/transactions';
import { type DocumentWrite, stageWrites, writeAtomically } from '@/core/documents/writeAtomically';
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

/** A colleague has deleted the entry before; the order may have been settled anew since then. */
class EntryGone extends Error {}

/** Deletes the entry and stores the other writes, unless it is gone. */
async function deleteEntry(id: string, writes: readonly DocumentWrite[]): Promise<void> {
  const entry = doc(db, AUDIT_TRAIL, id);
  let wasFound = false;
  await transact(async (transaction) => {
    if ((await transaction.get(entry)).exists()) {
      wasFound = true;
      stageWrites(transaction, [...writes, { action: 'delete', document: entry }]);
    } else if (!wasFound) throw new EntryGone();
    // Otherwise it went at the first try, whose answer was lost.
  });
}

/**
 * Asks first. Deleting an approval reopens the order's incident, in the same write. Tells the outcome. `onOutdated` is
 * called when the row's entry no longer exists.
 */
export function deleteStateAction(
  { id, pedidoId, origen, settlementKey }: StateActionRow,
  onOutdated: () => void,
): void {
  const hasEntry = !id.startsWith(FALLBACK_ROW);
  const reopens = pedidoId !== '-' && APPROVAL_ORIGINS.includes(underscored(origen));
  const ids = [...(hasEntry ? [id] : []), ...(reopens ? [settlementKey] : [])];
  if (ids.every(isBeingDeleted)) return;

  confirmAction('¿Eliminar este registro de gestión?', async () => {
    try {
      const writes = reopens ? [reopening(pedidoId)] : [];
      await deleteAuditRecords(ids, () =>
        hasEntry ? deleteEntry(id, writes) : writeAtomically(writes),
      );
      showSuccessAlert(
        reopens ? 'Gestión eliminada y novedad reabierta en Novedades.' : 'Gestión eliminada.',
      );
    } catch (error) {
      if (error instanceof EntryGone) {
        showErrorAlert('Otra persona ya eliminó esta gestión. La lista se actualiza ahora.');
        onOutdated();
        return;
      }
      console.warn('[bitacora]', error);
      showErrorAlert('No se pudo eliminar la gestión.');
    }
  });
}
