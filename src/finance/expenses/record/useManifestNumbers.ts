import { documentId } from 'firebase/firestore';
import { useEffect, useRef, useState } from 'react';
import { readWhereIn } from '@/core/documents/readWhereIn';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';

async function readNumbers(ids: readonly string[]): Promise<[string, string][]> {
  const manifests = await readWhereIn<{ id: string; numeroManifiesto?: unknown }>(
    'manifiestos_entrega',
    documentId(),
    ids,
  );
  return manifests.map(({ id, numeroManifiesto }) => [id, toTrimmedText(numeroManifiesto)]);
}

/**
 * The numbers of the expenses' manifests by id. Each is asked for once; after a failure, with the next change of the
 * list.
 */
export function useManifestNumbers(expenses: readonly GastoGeneral[]): ReadonlyMap<string, string> {
  const [numbers, setNumbers] = useState<ReadonlyMap<string, string>>(new Map());
  const askedIds = useRef(new Set<string>());
  useEffect(() => {
    const asked = askedIds.current;
    const ids = distinctTexts(expenses.map(({ manifiestoId }) => manifiestoId)).filter(
      (id) => !asked.has(id) && !id.includes('/'),
    );
    if (ids.length === 0) return;
    for (const id of ids) asked.add(id);
    readNumbers(ids).then(
      (found) => setNumbers((known) => new Map([...known, ...found])),
      () => {
        for (const id of ids) asked.delete(id);
      },
    );
  }, [expenses]);
  return numbers;
}
