import { doc, getDocFromServer } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { readNumberingEntries, writeNumberingList } from '@/core/documents/numberingLists';
import type { NumeracionManifiesto } from '@/core/records/manifestRecords';

export const manifestNumberingsDocument = () =>
  doc(db, 'configuracion', 'maestroNumeracionesManifiestos');

/** The entries as the settings screen knows them; null until a read has succeeded. */
let knownEntries: readonly NumeracionManifiesto[] | null = null;

/** A missing document gives []; a failed read rejects. */
export async function getManifestNumberings(): Promise<NumeracionManifiesto[]> {
  knownEntries = null;
  const stored = await getDocFromServer(manifestNumberingsDocument());
  const entries = readNumberingEntries(stored.data());
  knownEntries = entries;
  return entries;
}

/** Stores what the user made of the list and gives what it is then; rejects with a text for the user. */
export async function saveManifestNumberings(
  entries: NumeracionManifiesto[],
): Promise<NumeracionManifiesto[]> {
  try {
    if (!knownEntries) throw new Error('The stored numberings are not known.');
    const stored = await writeNumberingList(manifestNumberingsDocument(), entries, knownEntries);
    knownEntries = stored;
    return stored;
  } catch (cause) {
    throw new Error('Fallo al guardar la configuración de numeraciones de manifiestos.', { cause });
  }
}
