import { doc, serverTimestamp } from 'firebase/firestore';
import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { db } from '@/core/cloud/cloudClient';
import { storage } from '@/core/cloud/fileStorage';
import { requireConnection } from '@/core/cloud/requireConnection';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import { toStorageFileName } from '@/core/files/storageFileName';
import type { RegistroAuditoria } from '@/core/records/auditRecord';

export interface AuditPlace {
  /** The same for every try, so that the audit is stored once. */
  auditId: string;
  /** Of the audited client; for older clients it isn't their code. */
  clientDocumentId?: string;
}

/** Stores the audit and, for a point of sale, the client's last score: both or neither. */
export async function saveAudit(
  record: Omit<RegistroAuditoria, 'id' | 'createdAt'>,
  { auditId, clientDocumentId }: AuditPlace,
): Promise<void> {
  try {
    const writes: DocumentWrite[] = [
      {
        action: 'merge',
        document: doc(db, 'registros_auditorias', auditId),
        fields: { ...stripUndefinedDeep(record), createdAt: serverTimestamp() },
      },
    ];
    if (record.tipo === 'PDV' && clientDocumentId) {
      writes.push({
        action: 'update',
        document: doc(db, 'clientes', requireDocumentId(clientDocumentId)),
        fields: {
          last_audit_score: record.puntajeTotal,
          last_audit_date: record.fecha,
          updatedAt: serverTimestamp(),
        },
      });
    }
    await writeAtomically(writes);
  } catch (cause) {
    throw new Error('No se pudo guardar la auditoría.', { cause });
  }
}

/** Gives the photo's download address. */
export async function uploadAuditPhoto(clientCode: string, photo: File): Promise<string> {
  requireConnection();
  const folder = requireDocumentId(toStorageFileName(clientCode));
  const name = `${todayLocalISODate()}_${Date.now()}_${toStorageFileName(photo.name.replace(/\s+/g, '_'))}`;
  const place = ref(storage, `auditorias_pdv_images/${folder}/${name}`);
  await uploadBytes(place, photo, { contentType: photo.type });
  return getDownloadURL(place);
}
