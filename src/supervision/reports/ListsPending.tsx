import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';

export type ListsState = 'loading' | 'failed' | 'ready';

/** Stands where a report will, so that lists that haven't come don't read as empty. */
export function ListsPending({ state }: { state: ListsState }) {
  return state === 'failed' ? (
    <LoadFailure message="No se pudieron cargar los registros. Revisa la conexión." />
  ) : (
    <LoadingRows />
  );
}
