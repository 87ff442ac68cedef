import { collection, doc, setDoc, Timestamp, updateDoc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireConnection } from '@/core/cloud/requireConnection';
import { changedFields } from '@/core/documents/changedFields';
import { computeReturnAmounts, type ReturnDraft } from '@/deliverer/reports/incidents/manualReturn';

const returns = () => collection(db, 'devoluciones');

export const newReturnId = () => doc(returns()).id;

/** Sent again under its id, it is still one return. */
export async function createReturn(id: string, draft: ReturnDraft): Promise<void> {
  requireConnection();
  const now = Timestamp.now();
  await setDoc(doc(returns(), id), {
    ...draft,
    ...computeReturnAmounts(draft.productos),
    origen: 'MANUAL',
    createdAt: now,
    updatedAt: now,
  });
}

/** Writes what differs from the return as it was opened. */
export async function updateReturn(
  id: string,
  draft: ReturnDraft,
  opened: ReturnDraft,
): Promise<void> {
  requireConnection();
  const changed = changedFields(draft, opened);
  await updateDoc(doc(returns(), id), {
    ...changed,
    ...(changed.productos && computeReturnAmounts(changed.productos)),
    updatedAt: Timestamp.now(),
  });
}
