import { collection, doc, FieldPath, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { isSameValue } from '@/core/documents/isSameValue';
import { transact } from '@/core/documents/transactions';
import type { Oferta } from '@/offers/record/oferta';

// These write `ofertas` alone: the shared list follows through its live query. All are transactions, so that
// without a connection they fail and nothing is sent later.

const offerDocument = (id: string) => doc(db, 'ofertas', requireDocumentId(id));

const NEW_PLAN = { estrategia_id: null, grupo: null, canal_ejecucion: null, beneficio: null };

/** Somebody has deleted the plan meanwhile. A form holds only a part of it, so its save doesn't bring it back. */
export class PlanGoneError extends Error {
  constructor() {
    super('Este plan ya no existe: otro usuario lo eliminó.');
  }
}

/**
 * Stores a plan and returns its id; rejects when the database refuses.
 * The document of an `id` is updated: fields that the record lacks stay as stored, a map such as `beneficio` is replaced
 * whole. Without one a new document is added.
 * `newId` says that the plan is new and names its document: sent again after a lost answer, it is stored once.
 */
export async function saveOffer(oferta: Partial<Oferta>, newId?: string): Promise<string> {
  const { id, beneficio, parametros_mecanica, ...rest } = oferta;
  const fields = stripUndefinedDeep({
    ...rest,
    beneficio: beneficio ?? parametros_mecanica ?? undefined,
  });
  const knownId = id || newId;
  const reference = knownId ? offerDocument(knownId) : doc(collection(db, 'ofertas'));

  await transact(async (transaction) => {
    const stored = (await transaction.get(reference)).data();
    const change = { ...fields, updatedAt: serverTimestamp() };
    if (!stored && id && !newId) throw new PlanGoneError();
    if (!stored) {
      transaction.set(reference, {
        ...NEW_PLAN,
        ...change,
        ...(!id && { createdAt: serverTimestamp() }),
      });
      return;
    }
    // Who may only create plans would be refused the second write of what is there already.
    if (newId && isSameValue({ ...stored, ...fields }, stored)) return;
    const mergeFields = Object.keys(change).map((name) => new FieldPath(name));
    transaction.set(reference, change, { mergeFields });
  });
  return reference.id;
}

/** Rejects when the plan is gone. */
export async function switchOffer(id: string, activo: boolean): Promise<void> {
  await transact(async (transaction) => {
    transaction.update(offerDocument(id), { activo, updatedAt: serverTimestamp() });
  });
}

/** Its picture, and the orders and plans that name it, stay as they are. */
export async function deleteOffer(id: string): Promise<void> {
  await transact(async (transaction) => {
    transaction.delete(offerDocument(id));
  });
}
