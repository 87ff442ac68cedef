import { FirebaseError } from 'firebase/app';
import { doc, documentId, type FieldPath } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { Cliente } from '@/core/records/cliente';

export interface ClientUpdate {
  /** The client's document id; its code does too. */
  id: string;
  data: Partial<Cliente>;
}

/** Stores the writes of one batch, all or none. */
export type SendWrites = (writes: readonly DocumentWrite[]) => Promise<void>;

export interface ClientWriteOptions {
  /** Writes of a route or zone: in the clients' batch when all fit into one, else in batches before theirs. */
  before?: readonly DocumentWrite[];
  /** The same, but after the clients' batches. */
  after?: readonly DocumentWrite[];
  /** Writes in one batch, at most 500. */
  batchSize?: number;
  send?: SendWrites;
}

const CLIENTS = 'clientes';

export const isNotFound = (error: unknown): boolean =>
  error instanceof FirebaseError && error.code === 'not-found';

export function slicesOf<T>(items: readonly T[], size: number): T[][] {
  return Array.from({ length: Math.ceil(items.length / size) }, (_, index) =>
    items.slice(index * size, (index + 1) * size),
  );
}

function withUsableId(update: ClientUpdate): ClientUpdate[] {
  try {
    return [{ ...update, id: requireDocumentId(update.id) }];
  } catch {
    // No client lies under such an id, so there is nothing to write.
    return [];
  }
}

/** One missing client fails them all; `writeClientUpdates` passes over it. */
export const toClientWrites = (updates: readonly ClientUpdate[]): DocumentWrite[] =>
  updates.flatMap(withUsableId).map(toWrite);

const toWrite = ({ id, data }: ClientUpdate): DocumentWrite => ({
  action: 'update',
  document: doc(db, CLIENTS, id),
  fields: stripUndefinedDeep(data),
});

const readClients = (field: FieldPath | string, values: readonly string[]) =>
  readWhereIn<{ id: string; codigo?: unknown }>(CLIENTS, field, values, { fromServer: true });

/** The updates of clients that exist, under their documents' ids: older clients lie under another id than their code. */
async function forExistingClients(updates: readonly ClientUpdate[]): Promise<ClientUpdate[]> {
  const ids = updates.map(({ id }) => id);
  const existing = new Set((await readClients(documentId(), ids)).map(({ id }) => id));
  const byCode = await readClients(
    'codigo',
    ids.filter((id) => !existing.has(id)),
  );
  return updates.flatMap((update) => {
    if (existing.has(update.id)) return update;
    const [owner, namesake] = byCode.filter(({ codigo }) => codigo === update.id);
    return owner && !namesake ? { ...update, id: owner.id } : [];
  });
}

/** The lists of routes and zones outlive their clients, and one missing document fails the whole batch. */
async function sendBatch(
  updates: readonly ClientUpdate[],
  others: readonly DocumentWrite[],
  send: SendWrites,
): Promise<void> {
  const sendWith = async (clients: readonly ClientUpdate[]) => {
    const writes = [...others, ...clients.map(toWrite)];
    if (writes.length > 0) await send(writes);
  };
  try {
    await sendWith(updates);
  } catch (error) {
    if (!isNotFound(error) || updates.length === 0) throw error;
    await sendWith(await forExistingClients(updates));
  }
}

/**
 * Changes clients, alone or together with a route or a zone; clients that no longer exist are left out. What fits into
 * one batch is stored whole or not at all. Of more, the batches before a failure stay. Rejects with the database's
 * own error.
 */
export async function writeClientUpdates(
  clientUpdates: readonly ClientUpdate[],
  { before = [], after = [], batchSize = 450, send = writeAtomically }: ClientWriteOptions = {},
): Promise<void> {
  const updates = clientUpdates.flatMap(withUsableId);
  if (before.length + updates.length + after.length <= batchSize) {
    return sendBatch(updates, [...before, ...after], send);
  }
  for (const writes of slicesOf(before, batchSize)) await send(writes);
  for (const slice of slicesOf(updates, batchSize)) await sendBatch(slice, [], send);
  for (const writes of slicesOf(after, batchSize)) await send(writes);
}
