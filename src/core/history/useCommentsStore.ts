import { type RefObject, useState } from 'react';
import {
  createHistoricalList,
  createSortedMerge,
  restoreTimestamps,
} from '@/core/history/historicalList';
import {
  getCommentSortMillis,
  type HistoricalChange,
  type HistoricalDocument,
  type HistoricalDocuments,
  normalizeHistoricalComment,
} from '@/core/history/historicalRecords';
import type { KeyedChange } from '@/core/lists/reconcileSortedList';
import { mapWithYields, sortByTimeDescChunked } from '@/core/lists/slicedWork';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import type { ClienteComentario } from '@/core/records/clienteComentario';

/** Every operation that changes the list returns the list it published. */
export interface CommentsStore {
  /** Newest first. */
  comentarios: ClienteComentario[];
  /** Always the newest list, also while the screens still show the one before. */
  referenciaComentarios: RefObject<ClienteComentario[]>;
  restaurarComentariosDesdeCache(list: ClienteComentario[]): ClienteComentario[];
  aplicarDocumentosComentarios(documents: HistoricalDocuments): Promise<ClienteComentario[]>;
  aplicarCambiosComentarios(changes: HistoricalChange[]): ClienteComentario[];
  upsertComentarioLocal(comment: ClienteComentario): ClienteComentario[];
  eliminarComentarioLocal(id: string): ClienteComentario[];
}

const toComment = ({ id, data }: HistoricalDocument) => normalizeHistoricalComment({ ...data, id });

async function loadComments(documents: HistoricalDocuments): Promise<ClienteComentario[]> {
  return sortByTimeDescChunked(
    await mapWithYields(await documents, toComment),
    getCommentSortMillis,
  );
}

function createCommentsStore(
  show: (comments: ClienteComentario[]) => void,
): Omit<CommentsStore, 'comentarios'> {
  const { merge } = createSortedMerge(getCommentSortMillis);
  const list = createHistoricalList<ClienteComentario>(show, merge);
  return {
    referenciaComentarios: list.reference,
    restaurarComentariosDesdeCache: (comments) =>
      list.publish(sortNewestFirst(restoreTimestamps(comments), getCommentSortMillis), 'soon'),
    aplicarDocumentosComentarios: (documents) => list.replaceWith(loadComments(documents)),
    aplicarCambiosComentarios: (changes) =>
      list.apply(
        changes.map((change): KeyedChange<ClienteComentario> => {
          const { id, type } = change;
          return type === 'removed' ? { id, type } : { id, type, value: toComment(change) };
        }),
        'now',
      ),
    upsertComentarioLocal: (comment) =>
      list.apply([{ id: comment.id, type: 'modified', value: comment }], 'now'),
    eliminarComentarioLocal: (id) => list.apply([{ id, type: 'removed' }], 'now'),
  };
}

export function useCommentsStore(): CommentsStore {
  const [comentarios, showComments] = useState<ClienteComentario[]>([]);
  const [store] = useState(() => createCommentsStore(showComments));
  return { ...store, comentarios };
}
