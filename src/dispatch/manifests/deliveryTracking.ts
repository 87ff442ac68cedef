import { addDoc, collection, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { createRecordReader } from '@/core/documents/fieldKinds';
import { readNewestFirst } from '@/core/history/serverReads';
import { mapWithYields } from '@/core/lists/slicedWork';
import type { RegistroRastreo } from '@/core/records/manifestRecords';

export type NewTrackingEvent = Pick<
  RegistroRastreo,
  'pedidoId' | 'manifiestoId' | 'entregadorId' | 'clienteId' | 'hito' | 'fecha' | 'detalle'
>;

const TRACKING_EVENTS = 'registros_rastreo';

export async function registrarRastreo(event: NewTrackingEvent): Promise<void> {
  await addDoc(collection(db, TRACKING_EVENTS), {
    ...stripUndefinedDeep(event),
    timestamp: serverTimestamp(),
  });
}

export const readTrackingEvent = createRecordReader<RegistroRastreo>({
  pedidoId: 'text',
  manifiestoId: 'text',
  entregadorId: 'text',
  entregadorNombre: 'text',
  hito: 'text',
  estadoFinal: 'text',
  detalle: 'text',
  npsScore: 'number',
  fecha: 'moment',
  timestamp: 'moment',
  createdAt: 'moment',
});

/** The events from a moment on, newest first; null for every one. */
export async function listRastreo(from: Date | null): Promise<RegistroRastreo[]> {
  const events = await readNewestFirst(TRACKING_EVENTS, 'timestamp', { from, to: null });
  return mapWithYields(events, ({ id, data }) => readTrackingEvent({ ...data, id }));
}
