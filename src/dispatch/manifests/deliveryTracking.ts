import { addDoc, collection, getDocs, orderBy, query, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { RegistroRastreo } from '@/dispatch/manifests/manifestRecords';

export type NewTrackingEvent = Pick<
  RegistroRastreo,
  'pedidoId' | 'manifiestoId' | 'entregadorId' | 'clienteId' | 'hito' | 'fecha' | 'detalle'
>;

const trackingEvents = () => collection(db, 'registros_rastreo');

export async function registrarRastreo(event: NewTrackingEvent): Promise<void> {
  await addDoc(trackingEvents(), { ...stripUndefinedDeep(event), timestamp: serverTimestamp() });
}

/** Every event, newest first. */
export async function listRastreo(): Promise<RegistroRastreo[]> {
  return snapshotRecords(await getDocs(query(trackingEvents(), orderBy('timestamp', 'desc'))));
}
