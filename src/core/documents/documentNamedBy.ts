import { type DocumentReference, doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { isDocumentId } from '@/core/documents/documentIds';
import { toTrimmedText } from '@/core/text/trimmedText';

/** The document that a stored id names; null for an id that can't be one. */
export function documentNamedBy(collection: string, storedId: unknown): DocumentReference | null {
  const id = toTrimmedText(storedId);
  return isDocumentId(id) ? doc(db, collection, id) : null;
}
