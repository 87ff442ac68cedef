import { collection, onSnapshot } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { RegistroAuditoria } from '@/supervision/supervisor/auditRecord';

// Shared live lists of whole collections, newest `fecha` first, kept for 90 s after their last subscriber.
// Each gives the function that ends the subscription.

const KEEP_ALIVE = 90_000;

/** Later day first; `fecha` is a text, which some older records lack. */
function compareDays(a: { fecha?: string }, b: { fecha?: string }): number {
  const [dayA, dayB] = [String(a.fecha ?? ''), String(b.fecha ?? '')];
  return dayA === dayB ? 0 : dayA < dayB ? 1 : -1;
}

function subscribeReports<T>(
  collectionName: string,
  compare: (a: T, b: T) => number,
  onData: (records: T[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  return subscribeSharedSource<T[]>(
    {
      key: tenantSourceKey(`:${collectionName}:all`),
      initialData: [],
      keepAliveMs: KEEP_ALIVE,
      start: (deliver, fail) =>
        onSnapshot(
          collection(db, collectionName),
          (snapshot) => deliver(snapshotRecords<T>(snapshot).sort(compare)),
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
  return subscribeReports('resumenes_diarios', compareDays, onData, onError);
}

/** Collection registros_auditorias: audits of points of sale and of coaching. */
export function subscribeSupervisorAudits(
  onData: (audits: RegistroAuditoria[]) => void,
  onError?: (error: unknown) => void,
): () => void {
  return subscribeReports<RegistroAuditoria>(
    'registros_auditorias',
    (a, b) =>
      compareDays(a, b) || readTimestampMillis(b.createdAt) - readTimestampMillis(a.createdAt),
    onData,
    onError,
  );
}
