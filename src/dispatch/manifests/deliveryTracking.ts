import { collection, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { createRecordReader } from '@/core/documents/fieldKinds';
import { writeForLater } from '@/core/documents/writeForLater';
import { readNewestFirst } from '@/core/history/serverReads';
import { mapWithYields } from '@/core/lists/slicedWork';
import type { RegistroRastreo } from '@/core/records/manifestRecords';

export type NewTrackingEvent = Pick<
  RegistroRastreo,
  'pedidoId' | 'manifiestoId' | 'entregadorId' | 'clienteId' | 'hito' | 'fecha' | 'detalle'
>;

const TRACKING_EVENTS = 'registros_rastreo';

/** Nobody waits for it. */
export function registrarRastreo(event: NewTrackingEvent): void {
  const document = doc(collection(db, TRACKING_EVENTS));
  const fields = { ...stripUndefinedDeep(event), timestamp: serverTimestamp() };
  writeForLater([{ action: 'create', document, fields }], (error) =>
    console.error('Error guardando hitos:', error),
  );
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
