import { doc, getDoc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import type { MaestroItem } from '@/core/records/maestroItem';
import { readMasterList } from '@/core/records/storedConfiguration';

/** Field `items` of configuracion/maestroCategorias and configuracion/maestroPresentaciones. */
export interface AdminMasterCatalogs {
  categorias: MaestroItem[];
  presentaciones: MaestroItem[];
}

export const CATALOG_DOCUMENTS: Readonly<Record<keyof AdminMasterCatalogs, string>> = {
  categorias: 'maestroCategorias',
  presentaciones: 'maestroPresentaciones',
};

// One set of lists for each session key, for as long as the page lives. A missing list was never read.
const catalogs = new Map<string, Readonly<Partial<AdminMasterCatalogs>>>();
const loads = new Map<string, Promise<void>>();
const listeners = new Set<() => void>();
const NOTHING_READ: Readonly<Partial<AdminMasterCatalogs>> = {};

export function subscribeToCatalogs(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

function announce(): void {
  for (const listener of listeners) listener();
}

export const readCatalogs = (sessionKey: string) => catalogs.get(sessionKey) ?? NOTHING_READ;

export const isLoadingCatalogs = (sessionKey: string) => loads.has(sessionKey);

export function changeCatalogs(sessionKey: string, change: Partial<AdminMasterCatalogs>): void {
  catalogs.set(sessionKey, { ...readCatalogs(sessionKey), ...change });
  announce();
}

/** A missing document is an empty list. */
async function readItems(documentId: string): Promise<MaestroItem[]> {
  return readMasterList((await getDoc(doc(db, 'configuracion', documentId))).get('items'));
}

async function readBoth(sessionKey: string): Promise<void> {
  try {
    const [categorias, presentaciones] = await Promise.all([
      readItems(CATALOG_DOCUMENTS.categorias),
      readItems(CATALOG_DOCUMENTS.presentaciones),
    ]);
    // A list that was saved meanwhile is newer.
    changeCatalogs(sessionKey, { categorias, presentaciones, ...readCatalogs(sessionKey) });
  } finally {
    loads.delete(sessionKey);
    announce();
  }
}

/** Reads the two lists unless they are known; callers of one key share the read. */
export function loadCatalogs(sessionKey: string): Promise<void> {
  const { categorias, presentaciones } = readCatalogs(sessionKey);
  if (categorias && presentaciones) return Promise.resolve();
  let load = loads.get(sessionKey);
  if (!load) {
    load = readBoth(sessionKey);
    loads.set(sessionKey, load);
    announce();
  }
  return load;
}
