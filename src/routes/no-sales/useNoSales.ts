import { useRef } from 'react';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { mapChunksWithYields, sortByTimeDescChunked } from '@/core/lists/slicedWork';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { getUsersByIds } from '@/core/users/userDirectory';
import { getUserDisplayName } from '@/core/users/userNames';
import {
  correctNoSale,
  deleteNoSale,
  type NoSaleCorrection,
  wasDeleted,
} from '@/routes/no-sales/noSaleChanges';
import {
  findUnnamedSellers,
  type NoSaleRecord,
  selectNoSaleRecords,
} from '@/routes/no-sales/noSaleRecords';

export interface NoSales {
  /** Newest first. */
  records: readonly NoSaleRecord[];
  /** Nothing was read yet, or a change is being written. */
  loading: boolean;
  /** Resolves with whether it was written; the outcome is shown. */
  correct(id: string, correction: NoSaleCorrection): Promise<boolean>;
  /** Asks, deletes and reports. */
  remove(record: NoSaleRecord): void;
}

const NO_RECORDS: readonly NoSaleRecord[] = [];

/** Adds the names of users that aren't known yet; '' for an id that matches nobody. */
async function learnNames(names: Map<string, string>, ids: readonly string[]): Promise<void> {
  const unknown = ids.filter((id) => !names.has(id));
  if (unknown.length === 0) return;
  const users = await getUsersByIds(unknown);
  for (const id of unknown) names.set(id, '');
  for (const user of users) names.set(user.id, getUserDisplayName(user, user.id));
}

/** No-sale records of one client, or of all with a null code. */
export function useNoSales(
  allVisitas: readonly VisitaCliente[],
  clientCode: string | null,
): NoSales {
  const names = useRef(new Map<string, string>());
  const writing = useAction();
  const { data, isLoading, change } = useRead(
    JSON.stringify(clientCode),
    async () => {
      const visits = allVisitas.filter((visit) => !wasDeleted(visit));
      await learnNames(names.current, findUnnamedSellers(visits));
      const now = new Date();
      const selected = await mapChunksWithYields(visits, (slice) =>
        selectNoSaleRecords(slice, clientCode, names.current, now),
      );
      return sortByTimeDescChunked(selected, ({ fechaObj }) => fechaObj.getTime());
    },
    {
      refreshOn: [allVisitas],
      onFailure: () => showErrorAlert('No se pudo cargar el historial. Intente de nuevo.'),
    },
  );

  const correct = (id: string, correction: NoSaleCorrection) =>
    writing.run(async () => {
      await correctNoSale(id, correction);
      const { reason, comment } = correction;
      const changed = {
        motivo: reason,
        comentarioRegistro: comment,
        comentario: comment,
        comentarioReal: comment,
      };
      change((records) =>
        records.map((record) => (record.id === id ? { ...record, ...changed } : record)),
      );
      showSuccessAlert('Registro actualizado.');
    }, 'Error al actualizar.');

  const removeConfirmed = (record: NoSaleRecord) =>
    void writing.run(async () => {
      await deleteNoSale(record, clientCode || record.clienteCodigo);
      change((records) => records.filter(({ id }) => id !== record.id));
      showSuccessAlert('Registro eliminado.');
    }, 'Error al eliminar.');

  return {
    records: data ?? NO_RECORDS,
    loading: writing.isBusy || (isLoading && !data),
    correct,
    remove: (record) => confirmAction('¿Eliminar este registro?', () => removeConfirmed(record)),
  };
}
