import { useEffect, useState } from 'react';
import { subscribeDailySummaries, subscribeSupervisorAudits } from '@/core/live/fieldReportLists';
import type { ListsState } from '@/supervision/reports/ListsPending';

type Subscribe<T> = (onData: (list: T[]) => void, onError: (error: unknown) => void) => () => void;

const NONE: never[] = [];

function useLiveList<T>(isNeeded: boolean, subscribe: Subscribe<T>, logLine: string) {
  const [list, setList] = useState<T[] | null>(null);
  const [hasFailed, setHasFailed] = useState(false);
  useEffect(() => {
    if (!isNeeded) return;
    return subscribe(setList, (error) => {
      console.error(logLine, error);
      setHasFailed(true);
    });
  }, [isNeeded, subscribe, logLine]);
  const withoutList: ListsState = hasFailed ? 'failed' : 'loading';
  const state: ListsState = list || !isNeeded ? 'ready' : withoutList;
  return { list: list ?? NONE, state };
}

/** Two whole collections, live while the report on screen needs them. */
export function useFieldReports(view: string) {
  const needsAudits = view === 'DESARROLLO_GESTION';
  const needsSummaries = needsAudits || view === 'REPORTES_DIARIOS';
  const summaries = useLiveList(
    needsSummaries,
    subscribeDailySummaries,
    '[ResumenesDiarios] Error cargando:',
  );
  const audits = useLiveList(
    needsAudits,
    subscribeSupervisorAudits,
    '[DesarrolloGestion] Error cargando auditorías:',
  );
  const listsState: ListsState = summaries.state === 'ready' ? audits.state : summaries.state;
  return { summaries: summaries.list, audits: audits.list, listsState };
}
