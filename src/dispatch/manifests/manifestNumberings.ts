import { doc, getDoc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { transact } from '@/core/documents/transactions';
import { readNumberingList } from '@/core/records/storedConfiguration';
import type { NumeracionManifiesto } from '@/dispatch/manifests/manifestRecords';

export const manifestNumberingsDocument = () =>
  doc(db, 'configuracion', 'maestroNumeracionesManifiestos');

/** The entries of the stored document; older ones hold them under `items`. */
export function readNumberingEntries(stored: unknown): NumeracionManifiesto[] {
  const { numeraciones, items } = (stored ?? {}) as Record<string, unknown>;
  return readNumberingList(Array.isArray(numeraciones) ? numeraciones : items);
}

/** Next numbers by entry as the settings screen knows them; null after a failed read. */
let knownNextNumbers: ReadonlyMap<string, number> | null = new Map();

const nextNumbersOf = (entries: readonly NumeracionManifiesto[]) =>
  new Map(entries.map(({ id, siguienteNum }) => [id, siguienteNum]));

/** Never rejects: a missing document or a failed read gives []. */
export async function getManifestNumberings(): Promise<NumeracionManifiesto[]> {
  try {
    const entries = readNumberingEntries((await getDoc(manifestNumberingsDocument())).data());
    knownNextNumbers = nextNumbersOf(entries);
    return entries;
  } catch {
    knownNextNumbers = null;
    return [];
  }
}

/**
 * Replaces the whole list; rejects with a text for the user. A next number that the user left alone stays as it is
 * stored, since dispatches may have moved it on in the meantime.
 */
export async function saveManifestNumberings(entries: NumeracionManifiesto[]): Promise<void> {
  const known = knownNextNumbers;
  try {
    if (!known) throw new Error('The stored numberings are not known.');
    await transact(async (transaction) => {
      const document = await transaction.get(manifestNumberingsDocument());
      const stored = nextNumbersOf(readNumberingEntries(document.data()));
      const numeraciones = entries.map((entry) => {
        const isUntouched = known.get(entry.id) === entry.siguienteNum;
        const siguienteNum = isUntouched ? stored.get(entry.id) : undefined;
        return stripUndefinedDeep({ ...entry, siguienteNum: siguienteNum ?? entry.siguienteNum });
      });
      transaction.set(document.ref, { numeraciones, updatedAt: serverTimestamp() });
    });
  } catch (cause) {
    throw new Error('Fallo al guardar la configuración de numeraciones de manifiestos.', { cause });
  }
  knownNextNumbers = nextNumbersOf(entries);
}
