import { doc, getDoc, setDoc } from 'firebase/firestore';
import { db, waitForAuthReady } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { saveNumeraciones } from '@/core/documents/documentServices';
import { isSameValue } from '@/core/documents/isSameValue';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText, NO_CONNECTION } from '@/core/messages/errorText';
import type { Numeracion } from '@/settings/numbering/numeracion';

const NOT_LOADED =
  'Los datos guardados no se habían cargado. Ya están en pantalla: revísalos y guarda de nuevo.';

export interface ConfigSave<T> {
  documentId: string;
  field: string;
  value: T;
  /** Puts a value on every screen. */
  setState(value: T): void;
  /** The document was never read: the screens show a default, a cached value or nothing in its place. */
  readFailed?: boolean;
  /** What the user saw before the change. Counts with `readFailed` only. */
  shown?: T;
  /** The stored value as the screens show it; the stored value itself when not given. */
  toValue?(stored: unknown): T;
}

async function readStored(documentId: string, field: string): Promise<unknown> {
  await waitForAuthReady();
  const document = await getDoc(doc(db, 'configuracion', documentId));
  // Offline, a document that this device never read looks like a missing one.
  if (!document.exists() && document.metadata.fromCache) {
    throw new Error(NO_CONNECTION);
  }
  return document.get(field) ?? undefined;
}

/** Shows what is stored and refuses when that isn't what the user has changed. */
async function requireSeen<T>(save: ConfigSave<T>): Promise<void> {
  const stored = await readStored(save.documentId, save.field);
  if (stored === undefined) return;
  const value = save.toValue ? save.toValue(stored) : (stored as T);
  if (isSameValue(value, save.shown) || isSameValue(value, save.value)) return;
  save.setState(value);
  throw new Error(NOT_LOADED);
}

async function saveWith<T>(save: ConfigSave<T>, write: () => Promise<void>): Promise<void> {
  try {
    if (save.readFailed) await requireSeen(save);
    await write();
  } catch (error) {
    showErrorAlert('GENERIC_ERROR_GUARDAR', [getErrorText(error)]);
    throw error;
  }
  save.setState(save.value);
}

/**
 * Replaces one field of configuracion/{documentId}, then calls `setState`. A failure is shown and raised again; the
 * state stays as it was. A document that was never read is read first, and the save refused when it holds something
 * that the user hasn't seen.
 */
export function saveConfigField<T>(save: ConfigSave<T>): Promise<void> {
  const { documentId, field, value } = save;
  return saveWith(save, () =>
    setDoc(
      doc(db, 'configuracion', documentId),
      { [field]: stripUndefinedDeep(value) },
      // Merging the whole record would keep entries that were taken out of a map.
      { mergeFields: [field] },
    ),
  );
}

/** The same for the numberings, whose document is replaced whole. */
export function saveNumberingList(save: ConfigSave<Numeracion[]>): Promise<void> {
  return saveWith(save, () => saveNumeraciones(save.value));
}
