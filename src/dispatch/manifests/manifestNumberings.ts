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

/** Replaces the whole list, but for next numbers that the user left alone; rejects with a text for the user. */
export async function saveManifestNumberings(entries: NumeracionManifiesto[]): Promise<void> {
  try {
    if (!knownEntries) throw new Error('The stored numberings are not known.');
    await writeNumberingList(manifestNumberingsDocument(), entries, knownEntries);
  } catch (cause) {
    throw new Error('Fallo al guardar la configuración de numeraciones de manifiestos.', { cause });
  }
  knownEntries = entries;
}
