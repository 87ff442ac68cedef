import type { QuerySnapshot } from 'firebase/firestore';

/** The documents of a query as records; the document's id counts, not an `id` that older data may hold. */
export function snapshotRecords<T>(snapshot: QuerySnapshot): T[] {
  return snapshot.docs.map((document) => ({ ...document.data(), id: document.id }) as T);
}
