import { alertAndLog } from '@/controls/useAction';
import { type LiveSource, useLiveSource } from '@/core/live/useLiveSource';
import { allIncidents } from '@/settings/support/supportLists';

export interface SupportList<T> {
  rows: readonly T[];
  isLoading: boolean;
  /** The sentence of a listener that has failed, else ""; the rows stay as they were. */
  failure: string;
  retry(): void;
}

const NO_ROWS: never[] = [];

/** A live list of a support screen. `key` names what is read; "" reads nothing. */
export function useSupportList<T>(
  key: string,
  open: (key: string) => LiveSource<T[]>,
  failureText: string,
): SupportList<T> {
  const { data, isCurrent, hasFailed, retry } = useLiveSource<T[]>(key || null, (onData, onError) =>
    open(key)(onData, (error) => {
      alertAndLog(failureText, '[Soporte] listener failed:')(error);
      onError(error);
    }),
  );
  return {
    rows: isCurrent && data ? data : NO_ROWS,
    isLoading: key !== '' && !isCurrent && !hasFailed,
    failure: hasFailed ? failureText : '',
    retry,
  };
}

/** Withdrawn ones too. */
export const useIncidents = () =>
  useSupportList('all', allIncidents, 'No se pudieron cargar las incidencias conocidas.');
