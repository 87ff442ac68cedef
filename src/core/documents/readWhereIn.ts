import {
  collection,
  type FieldPath,
  getDocs,
  getDocsFromServer,
  type QueryConstraint,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';

/** The most values that one "in" filter takes. */
export const VALUES_A_QUERY = 30;

export interface WhereInOptions {
  /** Further filters of every query; no second "in". */
  and?: readonly QueryConstraint[];
  /** Rejects without a connection, instead of answering with what the device holds. */
  fromServer?: boolean;
}

/** The records whose field (or `documentId()`) has one of the values, however many; in no certain order. */
export async function readWhereIn<T>(
  collectionPath: string,
  field: string | FieldPath,
  values: Iterable<string | number>,
  { and = [], fromServer = false }: WhereInOptions = {},
): Promise<T[]> {
  const wanted = [...new Set(values)];
  const read = fromServer ? getDocsFromServer : getDocs;
  const reads: Promise<T[]>[] = [];
  for (let start = 0; start < wanted.length; start += VALUES_A_QUERY) {
    const ofSlice = where(field, 'in', wanted.slice(start, start + VALUES_A_QUERY));
    const answer = read(query(collection(db, collectionPath), ofSlice, ...and));
    reads.push(answer.then((snapshot) => snapshotRecords<T>(snapshot)));
  }
  return (await Promise.all(reads)).flat();
}
