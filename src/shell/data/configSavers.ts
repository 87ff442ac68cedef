import { type DocumentData, doc, getDoc, type SetOptions } from 'firebase/firestore';
import { db, waitForAuthReady } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { isSameValue } from '@/core/documents/isSameValue';
import { saveNumeraciones } from '@/core/documents/numberingLists';
import { transact } from '@/core/documents/transactions';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText, NO_CONNECTION } from '@/core/messages/errorText';
import type { Numeracion } from '@/core/records/numeracion';

const NOT_LOADED =
  'Los datos guardados no se habían cargado. Ya están en pantalla: revísalos y guarda de nuevo.';
const CHANGED_MEANWHILE =
  'Otro usuario modificó estos datos. Ya están en pantalla: revísalos y guarda de nuevo.';

export interface ConfigSave<T> {
  documentId: string;
  field: string;
  value: T;
  /** Puts a value on every screen. */
  setState(value: T): void;
  /** The document was never read: the screens show a default, a cached value or nothing in its place. */
  readFailed?: boolean;
  /** What the user saw before the change. */
  shown?: T;
  /** The stored value of which the change was made, when that isn't `shown`. */
  madeFrom?: unknown;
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

/** The stored value as the screens show it, when it is none of those that the user knows. */
function findUnseen<T>(save: ConfigSave<T>, stored: unknown, known: unknown[]): T | undefined {
  if (stored === undefined || stored === null) return undefined;
  const read = (value: unknown) => (save.toValue ? save.toValue(value) : (value as T));
  const value = read(stored);
  // What was saved stays on screen as it was typed, without the defaults that reading fills in.
  const isKnown = known.some((other) => other !== undefined && isSameValue(value, read(other)));
  return isKnown ? undefined : value;
}

function refuse<T>(save: ConfigSave<T>, unseen: T): never {
  save.setState(unseen);
  throw new Error(save.readFailed && !save.madeFrom ? NOT_LOADED : CHANGED_MEANWHILE);
}

/** `write` gives the value as it is stored then. */
async function saveWith<T>(save: ConfigSave<T>, write: () => Promise<T>): Promise<void> {
  let stored: T;
  try {
    stored = await write();
  } catch (error) {
    showErrorAlert('GENERIC_ERROR_GUARDAR', [getErrorText(error)]);
    throw error;
  }
  save.setState(stored);
}

/** Compares only where the document was never read. */
function saveUncompared<T>(save: ConfigSave<T>, write: () => Promise<T>): Promise<void> {
  return saveWith(save, async () => {
    if (save.readFailed) {
      const stored = await readStored(save.documentId, save.field);
      const unseen = findUnseen(save, stored, [save.shown, save.value]);
      if (unseen !== undefined) refuse(save, unseen);
    }
    return write();
  });
}

/** Merging the whole record would keep entries that were taken out of a map. */
const toFieldWrite = <T>({ field, value }: ConfigSave<T>): [DocumentData, SetOptions] => [
  { [field]: stripUndefinedDeep(value) },
  { mergeFields: [field] },
];

async function writeIfSeen<T>(save: ConfigSave<T>, ownEarlier: unknown): Promise<T> {
  const reference = doc(db, 'configuracion', save.documentId);
  await waitForAuthReady();
  const unseen = await transact(async (transaction) => {
    const stored: unknown = (await transaction.get(reference)).get(save.field);
    const known = save.madeFrom ? [save.madeFrom] : [save.shown, ownEarlier];
    const found = findUnseen(save, stored, [...known, save.value]);
    if (found === undefined) transaction.set(reference, ...toFieldWrite(save));
    return found;
  });
  if (unseen !== undefined) refuse(save, unseen);
  return save.value;
}

/** For each field, its latest save on this page; gives the value that this page stored last. */
const latestSaves = new Map<string, Promise<unknown>>();

/** Saves of one field follow each other: side by side the earlier one could be stored last. */
function takeTurn<T>(save: ConfigSave<T>, work: (ownEarlier: unknown) => Promise<void>) {
  const key = `${save.documentId}/${save.field}`;
  const earlier = latestSaves.get(key) ?? Promise.resolve(undefined);
  const saving = earlier.then(work);
  latestSaves.set(
    key,
    saving.then(
      () => save.value,
      () => earlier,
    ),
  );
  return saving;
}

/**
 * Replaces one field of configuracion/{documentId}, then calls `setState`. When the field holds something that the
 * user hasn't seen, that comes on the screen and the save is refused. A failure is shown and raised again. Needs a
 * connection.
 */
export function saveConfigField<T>(save: ConfigSave<T>): Promise<void> {
  return takeTurn(save, (own) =>
    saveWith(save, () => writeIfSeen(save, save.readFailed ? undefined : own)),
  );
}

/** For a field that only copies other data. */
export function overwriteConfigField<T>(save: ConfigSave<T>): Promise<void> {
  const reference = doc(db, 'configuracion', save.documentId);
  return takeTurn(save, () =>
    saveUncompared(save, async () => {
      await transact(async (transaction) => {
        transaction.set(reference, ...toFieldWrite(save));
      });
      return save.value;
    }),
  );
}

/** For the numberings, which a colleague and the server change at the same time. */
export function saveNumberingList(save: ConfigSave<Numeracion[]>): Promise<void> {
  return saveUncompared(save, () => saveNumeraciones(save.value, save.shown));
}
