import {
  addDoc,
  collection,
  getDocsFromServer,
  orderBy,
  query,
  serverTimestamp,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { createRecordReader } from '@/core/documents/fieldKinds';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { RegistroRastreo } from '@/core/records/manifestRecords';

export type NewTrackingEvent = Pick<
  RegistroRastreo,
  'pedidoId' | 'manifiestoId' | 'entregadorId' | 'clienteId' | 'hito' | 'fecha' | 'detalle'
>;

const trackingEvents = () => collection(db, 'registros_rastreo');

export async function registrarRastreo(event: NewTrackingEvent): Promise<void> {
  await addDoc(trackingEvents(), { ...stripUndefinedDeep(event), timestamp: serverTimestamp() });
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

/** Every event, newest first. From the server: what the device holds would pass for all there is. */
export async function listRastreo(): Promise<RegistroRastreo[]> {
  const events = await getDocsFromServer(query(trackingEvents(), orderBy('timestamp', 'desc')));
  return snapshotRecords(events).map(readTrackingEvent);
}
