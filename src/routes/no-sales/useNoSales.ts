import { useEffect, useRef, useState } from 'react';
import { mapChunksWithYields, sortByTimeDescChunked } from '@/core/lists/slicedWork';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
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
import type { VisitaCliente } from '@/routes/services/visitRecords';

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

interface Loaded {
  /** Undefined before the first load ends. */
  clientCode: string | null | undefined;
  records: readonly NoSaleRecord[];
}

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
  const [loaded, setLoaded] = useState<Loaded>({ clientCode: undefined, records: [] });
  const [writing, setWriting] = useState(false);
  const names = useRef(new Map<string, string>());

  useEffect(() => {
    let isCurrent = true;
    const load = async () => {
      const visits = allVisitas.filter((visit) => !wasDeleted(visit));
      await learnNames(names.current, findUnnamedSellers(visits));
      const now = new Date();
      const selected = await mapChunksWithYields(visits, (slice) =>
        selectNoSaleRecords(slice, clientCode, names.current, now),
      );
      return sortByTimeDescChunked(selected, ({ fechaObj }) => fechaObj.getTime());
    };
    load().then(
      (records) => isCurrent && setLoaded({ clientCode, records }),
      () => {
        if (!isCurrent) return;
        showErrorAlert('No se pudo cargar el historial. Intente de nuevo.');
        setLoaded((earlier) =>
          earlier.clientCode === clientCode ? earlier : { clientCode, records: [] },
        );
      },
    );
    return () => {
      isCurrent = false;
    };
  }, [allVisitas, clientCode]);

  const changeRecords = (change: (records: readonly NoSaleRecord[]) => NoSaleRecord[]) =>
    setLoaded((earlier) => ({ ...earlier, records: change(earlier.records) }));

  const correct = async (id: string, correction: NoSaleCorrection) => {
    setWriting(true);
    try {
      await correctNoSale(id, correction);
    } catch {
      setWriting(false);
      showErrorAlert('Error al actualizar.');
      return false;
    }
    const { reason, comment } = correction;
    const changed = {
      motivo: reason,
      comentarioRegistro: comment,
      comentario: comment,
      comentarioReal: comment,
    };
    changeRecords((records) =>
      records.map((record) => (record.id === id ? { ...record, ...changed } : record)),
    );
    setWriting(false);
    showSuccessAlert('Registro actualizado.');
    return true;
  };

  const removeConfirmed = async (record: NoSaleRecord) => {
    setWriting(true);
    try {
      await deleteNoSale(record, clientCode || record.clienteCodigo);
    } catch {
      setWriting(false);
      showErrorAlert('Error al eliminar.');
      return;
    }
    changeRecords((records) => records.filter(({ id }) => id !== record.id));
    setWriting(false);
    showSuccessAlert('Registro eliminado.');
  };

  const isLoaded = loaded.clientCode === clientCode;
  return {
    records: isLoaded ? loaded.records : [],
    loading: writing || !isLoaded,
    correct,
    remove: (record) => confirmAction('¿Eliminar este registro?', () => removeConfirmed(record)),
  };
}
