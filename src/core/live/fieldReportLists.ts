import { collection, onSnapshot } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';
import type { RegistroAuditoria } from '@/core/records/auditRecord';
import { readStoredAudit, readStoredSummary } from '@/core/records/storedFieldReports';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { readTimestampMillis } from '@/core/time/timestamps';

// Shared live lists of whole collections, newest `fecha` first, kept for 90 s after their last subscriber.
// Each gives the function that ends the subscription.

const KEEP_ALIVE = 90_000;

type FieldReport = Pick<ResumenDiario, 'fecha' | 'createdAt'>;

export function newestReportFirst(a: FieldReport, b: FieldReport): number {
  if (a.fecha !== b.fecha) return a.fecha < b.fecha ? 1 : -1;
  return readTimestampMillis(b.createdAt) - readTimestampMillis(a.createdAt);
}

function subscribeReports<T extends FieldReport>(
  collectionName: string,
  read: (stored: unknown) => T,
  onData: (records: T[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  return subscribeSharedSource<T[]>(
    {
      key: tenantSourceKey(`:${collectionName}:all`),
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start: (deliver, fail) =>
        onSnapshot(
          collection(db, collectionName),
          (snapshot) => deliver(snapshotRecords(snapshot).map(read).sort(newestReportFirst)),
          fail,
        ),
    },
    onData,
    onError,
  );
}

/** Collection resumenes_diarios. */
export function subscribeDailySummaries(
  onData: (summaries: ResumenDiario[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  return subscribeReports('resumenes_diarios', readStoredSummary, onData, onError);
}

/** Collection registros_auditorias: audits of points of sale and of coaching. */
export function subscribeSupervisorAudits(
  onData: (audits: RegistroAuditoria[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  return subscribeReports('registros_auditorias', readStoredAudit, onData, onError);
}
