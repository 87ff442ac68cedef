import { type DocumentReference, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { isRecord } from '@/core/documents/fieldKinds';
import { transact } from '@/core/documents/transactions';
import type { Numeracion } from '@/core/records/numeracion';
import { readNumberingList } from '@/core/records/storedConfiguration';

/** The entries of the stored document; older ones hold them under `items`. */
export function readNumberingEntries(stored: unknown): Numeracion[] {
  if (!isRecord(stored)) return [];
  return readNumberingList(Array.isArray(stored.numeraciones) ? stored.numeraciones : stored.items);
}

const nextNumberIn = (entries: readonly Numeracion[], id: string) =>
  entries.find((entry) => entry.id === id)?.siguienteNum;

/**
 * Replaces the document's list. A next number that is still the one in `shown` stays as it is stored, since documents
 * may have been numbered in the meantime.
 */
export function writeNumberingList(
  document: DocumentReference,
  entries: readonly Numeracion[],
  shown: readonly Numeracion[],
): Promise<void> {
  return transact(async (transaction) => {
    const stored = readNumberingEntries((await transaction.get(document)).data());
    const numeraciones = entries.map((entry) => {
      const isUntouched = nextNumberIn(shown, entry.id) === entry.siguienteNum;
      const siguienteNum = isUntouched ? nextNumberIn(stored, entry.id) : undefined;
      return stripUndefinedDeep({ ...entry, siguienteNum: siguienteNum ?? entry.siguienteNum });
    });
    transaction.set(document, { numeraciones, updatedAt: serverTimestamp() });
  });
}

/** The ranges that number the orders. */
export async function saveNumeraciones(
  entries: readonly Numeracion[],
  shown: readonly Numeracion[] = [],
): Promise<void> {
  try {
    await writeNumberingList(doc(db, 'configuracion', 'maestroNumeraciones'), entries, shown);
  } catch (cause) {
    throw new Error('Fallo al guardar la configuración de numeraciones en la base de datos.', {
      cause,
    });
  }
}
