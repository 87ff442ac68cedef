import { isRecord } from '@/core/documents/fieldKinds';
import { INDEX_LISTS, type IndexList } from '@/seller/index/indexMessages';
import type { VendorDataIndex } from '@/seller/index/vendorDataIndex';

const DATABASE = 'quorvel-vendor-data-cache';
const STORE = 'vendor-indexes';

let opening: Promise<IDBDatabase> | undefined;

function answerOf<T>(request: IDBRequest<T>, failure: string): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error ?? new Error(failure));
  });
}

async function openDatabase(): Promise<IDBDatabase> {
  if (typeof indexedDB === 'undefined') throw new Error('IndexedDB no está disponible.');
  const request = indexedDB.open(DATABASE, 1);
  request.onupgradeneeded = () => request.result.createObjectStore(STORE);
  return answerOf(request, 'No fue posible abrir el índice de Vendedor.');
}

async function openStore(mode: IDBTransactionMode): Promise<IDBObjectStore> {
  opening ??= openDatabase();
  return (await opening).transaction(STORE, mode).objectStore(STORE);
}

/** The lists within each list's records, which their readers walk without looking. */
const INNER_LISTS: Record<IndexList, readonly string[]> = {
  vendorOrders: ['clientIdentifiers', 'clientNames'],
  vendorVisits: ['clientIdentifiers', 'clientNames'],
  allOrders: ['clientIdentifiers', 'clientNames'],
  offerLines: ['clientIdentifiers'],
  paretoSales: ['clientIdentifiers', 'products'],
};

const isSoundList = (records: unknown, list: IndexList) =>
  Array.isArray(records) &&
  records.every(
    (record) =>
      isRecord(record) &&
      typeof record.clientId === 'string' &&
      typeof record.date === 'string' &&
      INNER_LISTS[list].every((field) => Array.isArray(record[field])),
  );

const isSoundMap = (map: unknown) => isRecord(map) && Object.values(map).every(isRecord);

const isIndexOf = (stored: unknown, userId: string): stored is VendorDataIndex =>
  isRecord(stored) &&
  stored.version === 1 &&
  stored.userId === userId &&
  isSoundMap(stored.commercialStatsByClient) &&
  isSoundMap(stored.latestInteractionsByClient) &&
  INDEX_LISTS.every((list) => isSoundList(stored[list], list));

/** Null when there is none of this user and this version, or it can't be read: it is built anew anyway. */
export async function readStoredIndex(
  recordKey: string,
  userId: string,
): Promise<VendorDataIndex | null> {
  try {
    const request = (await openStore('readonly')).get(recordKey);
    const stored: unknown = await answerOf(request, 'No fue posible leer el índice de Vendedor.');
    return isIndexOf(stored, userId) ? stored : null;
  } catch {
    return null;
  }
}

export async function saveIndex(recordKey: string, index: VendorDataIndex): Promise<void> {
  const store = await openStore('readwrite');
  const { transaction } = store;
  return new Promise((resolve, reject) => {
    const failWith = (text: string) => () => reject(transaction.error ?? new Error(text));
    transaction.oncomplete = () => resolve();
    transaction.onerror = failWith('No fue posible guardar el índice de Vendedor.');
    transaction.onabort = failWith('Se canceló el guardado del índice de Vendedor.');
    store.put(index, recordKey);
  });
}
