/*
 * Writes manual returns to Firestore, deriving both amounts from the product lines so that they
 * agree with what is stored beside them. The caller takes an id first and keeps it for repeated
 * attempts.
 */
import { collection, doc, Timestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { changedFields } from '@/core/documents/changedFields';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { computeReturnAmounts, type ReturnDraft } from '@/deliverer/reports/incidents/manualReturn';

const returns = () => collection(db, 'devoluciones');

/**
 * Firestore makes this id locally; no document exists until createReturn writes it.
 */
export const newReturnId = () => doc(returns()).id;

/** Sent again under its id, it is still one return. */
export async function createReturn(id: string, draft: ReturnDraft): Promise<void> {
  const now = Timestamp.now();
  const fields = {
    ...draft,
    ...computeReturnAmounts(draft.productos),
    origen: 'MANUAL',
    createdAt: now,
    updatedAt: now,
  };
  await writeAtomically([{ action: 'replace', document: doc(returns(), id), fields }]);
}

/** Writes what differs from the return as it was opened. */
export async function updateReturn(
  id: string,
  draft: ReturnDraft,
  opened: ReturnDraft,
): Promise<void> {
  const changed = changedFields(draft, opened);
  // Without changed lines the spread adds nothing and the stored amounts stay. An emptied list is
  // still truthy, so it sets both amounts to 0.
  const fields = {
    ...changed,
    ...(changed.productos && computeReturnAmounts(changed.productos)),
    updatedAt: Timestamp.now(),
  };
  await writeAtomically([{ action: 'update', document: doc(returns(), id), fields }]);
}
