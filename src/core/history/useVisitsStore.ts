import { type RefObject, useState } from 'react';
import {
  createHistoricalList,
  mergeChangedFirst,
  restoreTimestamps,
} from '@/core/history/historicalList';
import {
  getVisitSortMillis,
  type HistoricalChange,
  type HistoricalDocument,
  type HistoricalDocuments,
  normalizeHistoricalVisit,
} from '@/core/history/historicalRecords';
import type { KeyedChange } from '@/core/lists/reconcileSortedList';
import { mapChunksWithYields, mapWithYields, sortByTimeDescChunked } from '@/core/lists/slicedWork';
import type { VisitaCliente } from '@/core/records/visitRecords';

export type VisitTransform = (visits: VisitaCliente[]) => VisitaCliente[];

/** Every operation that changes the list returns the list it published. */
export interface VisitsStore {
  visitas: VisitaCliente[];
  /** Always the newest list, also while the screens still show the one before. */
  referenciaVisitas: RefObject<VisitaCliente[]>;
  restaurarVisitasDesdeCache(list: VisitaCliente[]): VisitaCliente[];
  aplicarDocumentosVisitas(
    documents: HistoricalDocuments,
    transform: VisitTransform,
  ): Promise<VisitaCliente[]>;
  aplicarCambiosVisitas(changes: HistoricalChange[], transform: VisitTransform): VisitaCliente[];
  upsertVisitaLocal(visit: VisitaCliente): VisitaCliente[];
  eliminarVisitaLocal(id: string): VisitaCliente[];
}

const toVisit = ({ id, data }: HistoricalDocument) => normalizeHistoricalVisit({ ...data, id });

async function loadVisits(
  documents: HistoricalDocuments,
  transform: VisitTransform,
): Promise<VisitaCliente[]> {
  const visits = await mapWithYields(await documents, toVisit);
  return sortByTimeDescChunked(await mapChunksWithYields(visits, transform), getVisitSortMillis);
}

function createVisitsStore(show: (visits: VisitaCliente[]) => void): Omit<VisitsStore, 'visitas'> {
  const list = createHistoricalList<VisitaCliente>(show, mergeChangedFirst);
  return {
    referenciaVisitas: list.reference,
    restaurarVisitasDesdeCache: (visits) => list.publish(restoreTimestamps(visits), 'soon'),
    aplicarDocumentosVisitas: (documents, transform) =>
      list.replaceWith(loadVisits(documents, transform)),
    aplicarCambiosVisitas(changes, transform) {
      const visits = transform(changes.filter(({ type }) => type !== 'removed').map(toVisit));
      return list.apply(
        [
          ...changes.map(({ id }): KeyedChange<VisitaCliente> => ({ id, type: 'removed' })),
          ...visits.map(
            (value): KeyedChange<VisitaCliente> => ({ id: value.id, type: 'modified', value }),
          ),
        ],
        'soon',
      );
    },
    upsertVisitaLocal: (visit) =>
      list.apply([{ id: visit.id, type: 'modified', value: visit }], 'now'),
    eliminarVisitaLocal: (id) => list.apply([{ id, type: 'removed' }], 'soon'),
  };
}

export function useVisitsStore(): VisitsStore {
  const [visitas, showVisits] = useState<VisitaCliente[]>([]);
  const [store] = useState(() => createVisitsStore(showVisits));
  return { ...store, visitas };
}
