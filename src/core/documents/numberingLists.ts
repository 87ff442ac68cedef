import { type DocumentReference, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { changedFields } from '@/core/documents/changedFields';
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

const isSame = (entry: Numeracion) => (other: Numeracion) => other.id === entry.id;

/**
 * `entries`, which somebody made of the list in `shown`, laid over the list as it is stored by now: numbers handed out
 * and changes stored meanwhile stay. One range at most is active.
 */
export function mergeNumberings(
  entries: readonly Numeracion[],
  shown: readonly Numeracion[],
  stored: readonly Numeracion[],
): Numeracion[] {
  const kept = entries.flatMap((entry) => {
    const before = shown.find(isSame(entry));
    const now = stored.find(isSame(entry));
    if (!before) return { ...entry, siguienteNum: now?.siguienteNum ?? entry.siguienteNum };
    return now ? { ...now, ...changedFields(entry, before) } : [];
  });
  const added = stored.filter(
    (entry) => !entries.some(isSame(entry)) && !shown.some(isSame(entry)),
  );
  const activated = entries.find((entry) => entry.activa && !shown.find(isSame(entry))?.activa);
  return [...kept, ...added].map((entry) =>
    activated ? { ...entry, activa: entry.id === activated.id } : entry,
  );
}

/** Gives the list as it is stored then. */
export function writeNumberingList(
  document: DocumentReference,
  entries: readonly Numeracion[],
  shown: readonly Numeracion[],
): Promise<Numeracion[]> {
  return transact(async (transaction) => {
    const stored = readNumberingEntries((await transaction.get(document)).data());
    const numeraciones = mergeNumberings(entries, shown, stored);
    transaction.set(document, {
      numeraciones: stripUndefinedDeep(numeraciones),
      updatedAt: serverTimestamp(),
    });
    return numeraciones;
  });
}

/** The ranges that number the orders. */
export async function saveNumeraciones(
  entries: readonly Numeracion[],
  shown: readonly Numeracion[] = [],
): Promise<Numeracion[]> {
  try {
    return await writeNumberingList(
      doc(db, 'configuracion', 'maestroNumeraciones'),
      entries,
      shown,
    );
  } catch (cause) {
    throw new Error('Fallo al guardar la configuración de numeraciones en la base de datos.', {
      cause,
    });
  }
}
