import { collection, type DocumentReference, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { writeAtomically } from '@/core/documents/writeAtomically';

/** The document of an id that its collection already holds: checked, but not trimmed, or it names another one. */
function documentOf(collectionName: string, id: string): DocumentReference {
  requireDocumentId(id);
  return doc(db, collectionName, id);
}

/**
 * Merges the record into the document named by its `keyField` ("id" when not given), else by its `id`;
 * a record with neither becomes a new document. Gives the document's id.
 */
export async function upsertDocument(
  record: object,
  collectionName: string,
  keyField = 'id',
): Promise<string> {
  const members = record as Record<string, unknown>;
  const data = { ...stripUndefinedDeep(members), updatedAt: serverTimestamp() };
  const id = members[keyField] || members.id;
  if (!id) {
    const created = doc(collection(db, collectionName));
    const fields = { ...data, createdAt: serverTimestamp() };
    await writeAtomically([{ action: 'create', document: created, fields }]);
    return created.id;
  }
  const document = documentOf(collectionName, String(id));
  await writeAtomically([{ action: 'merge', document, fields: data }]);
  return document.id;
}

export async function deleteDocument(id: string, collectionName: string): Promise<void> {
  await writeAtomically([{ action: 'delete', document: documentOf(collectionName, id) }]);
}

/** Resolves also when there is no such product. */
export function deleteProduct(id: string): Promise<void> {
  return deleteDocument(id, 'productos');
}
