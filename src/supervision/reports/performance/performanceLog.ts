import { collection, doc, getDocsFromServer, query, Timestamp, where } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { readWholeCollection } from '@/core/history/serverReads';
import { mapWithYields } from '@/core/lists/slicedWork';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { CrmCollection } from '@/supervision/crm/crmCollections';
import { type DesempenoLog, readPerformanceLog } from '../performanceLogRecord';

// Reads ask the server: what an offline device holds would pass for everything.

const LOGS = 'desempeno_logs';

/** Newest first. */
export async function loadPerformanceLog(userId: string): Promise<DesempenoLog[]> {
  const found = await getDocsFromServer(query(collection(db, LOGS), where('userId', '==', userId)));
  return snapshotRecords(found)
    .map(readPerformanceLog)
    .sort((a, b) => readTimestampMillis(b.createdAt) - readTimestampMillis(a.createdAt));
}

export async function loadCrmRecords<T>({
  name,
  orderField,
  read,
}: CrmCollection<T>): Promise<T[]> {
  const documents = await readWholeCollection(name, { areShort: true });
  const records = await mapWithYields(documents, ({ id, data }) => read({ ...data, id }));
  return sortNewestFirst(records, (record) => readTimestampMillis(record[orderField]));
}

export async function savePerformanceEntry({
  id,
  ...entry
}: Omit<DesempenoLog, 'createdAt'>): Promise<void> {
  await writeAtomically([
    {
      action: 'merge',
      document: doc(db, LOGS, id),
      fields: { ...entry, createdAt: Timestamp.now() },
    },
  ]);
}
