/*
 * Subscribes to the supervisor's audits and interventions in Firestore and keeps both as sorted
 * state. Each effect gives follow a collection and the field that holds the supervisor's id; the
 * records then pass through a reader, and summaries through isIntervention too, before sorting.
 * What follow returns is the effect's cleanup, run when supervisorId changes.
 */
import { collection, onSnapshot, query, where } from 'firebase/firestore';
import { useEffect, useState } from 'react';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { newestReportFirst } from '@/core/live/fieldReportLists';
import { keepTrying } from '@/core/live/reachability';
import { createNewsFilter } from '@/core/live/snapshotNews';
import type { RegistroAuditoria } from '@/core/records/auditRecord';
import { readStoredAudit, readStoredSummary } from '@/core/records/storedFieldReports';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { isIntervention } from '../fieldForce';

/** Both newest first. */
export interface OwnRecords {
  audits: RegistroAuditoria[];
  interventions: ResumenDiario[];
  /** One of them hasn't come yet. */
  isAwaited: boolean;
}

/** A refused list is an empty one until it can be read. */
function follow(name: string, field: string, id: string, onData: (stored: unknown[]) => void) {
  return keepTrying((onFailed) => {
    // includeMetadataChanges also calls the listener when only metadata has changed, so isNews
    // decides which snapshots are passed on.
    const isNews = createNewsFilter();
    return onSnapshot(
      query(collection(db, name), where(field, '==', id)),
      { includeMetadataChanges: true },
      (snapshot) => {
        if (isNews(snapshot)) onData(snapshotRecords(snapshot));
      },
      (error) => {
        console.error(`[Supervisor] Error cargando ${name}:`, error);
        // The empty list ends the waiting state. Firestore sends nothing more to a listener after
        // an error, so onFailed has to tell keepTrying.
        onData([]);
        onFailed();
      },
    );
  });
}

/**
 * One shared array, so renders without data keep the same reference.
 */
const NONE: never[] = [];

/** What the supervisor has recorded, live. Sorted here, so that the queries need no index. */
export function useOwnRecords(supervisorId: string): OwnRecords {
  // Null means that nothing has come yet, which an empty array couldn't tell apart from having no
  // records.
  const [audits, setAudits] = useState<RegistroAuditoria[] | null>(null);
  const [interventions, setInterventions] = useState<ResumenDiario[] | null>(null);
  useEffect(
    () =>
      follow('registros_auditorias', 'supervisorId', supervisorId, (stored) =>
        setAudits(stored.map(readStoredAudit).sort(newestReportFirst)),
      ),
    [supervisorId],
  );
  useEffect(
    () =>
      follow('resumenes_diarios', 'vendedorId', supervisorId, (stored) =>
        setInterventions(
          stored.map(readStoredSummary).filter(isIntervention).sort(newestReportFirst),
        ),
      ),
    [supervisorId],
  );
  return {
    audits: audits ?? NONE,
    interventions: interventions ?? NONE,
    isAwaited: !audits || !interventions,
  };
}
