import { doc, getDoc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import type { ClientFields } from '@/kpi/engine/card/clientLocation';

/** Nothing when there is no such client. Rejects for a code that would be a path. */
export async function readClientDocument(code: string): Promise<ClientFields | undefined> {
  return (await getDoc(doc(db, 'clientes', requireDocumentId(code)))).data();
}
