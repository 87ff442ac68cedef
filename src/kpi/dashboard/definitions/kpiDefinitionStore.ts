import { collection, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

// Without a connection every write here rejects and nothing is sent later: the editor says that it failed, and an
// arrangement doesn't land hours afterwards on top of somebody else's.

/** Some fields of the stored definition with that id. */
export interface DefinitionChange {
  id: string;
  fields: Partial<SysKpiDefinition>;
}

const definitions = () => collection(db, 'sys_kpi_definitions');

const definitionDocument = (id: string) => doc(definitions(), requireDocumentId(id));

const stamped = (fields: Partial<SysKpiDefinition>) => ({
  ...stripUndefinedDeep(fields),
  updatedAt: serverTimestamp(),
});

const toUpdate = ({ id, fields }: DefinitionChange): DocumentWrite => ({
  action: 'update',
  document: definitionDocument(id),
  fields: stamped(fields),
});

export const newKpiDefinitionId = (): string => doc(definitions()).id;

export interface SaveOptions {
  /** For a definition without an id: known beforehand, so that a second try doesn't make a second document. */
  newId?: string;
  /** Stored together with it, or not at all. */
  alongWith?: readonly DefinitionChange[];
}

/**
 * Returns the document's id. With an id the fields are merged into what is stored, without one a new document
 * is made. Rejects with the store's error.
 */
export async function saveKpiDefinition(
  { id, createdAt: _createdAt, ...own }: Partial<SysKpiDefinition>,
  { newId, alongWith = [] }: SaveOptions = {},
): Promise<string> {
  const document = definitionDocument(id || newId || newKpiDefinitionId());
  const fields = id
    ? stamped(own)
    : { active: true, ...stamped(own), createdAt: serverTimestamp() };
  await writeAtomically([{ action: 'merge', document, fields }, ...alongWith.map(toUpdate)]);
  return document.id;
}

/** All or none, and only the fields named. Rejects when one of the definitions has been deleted. */
export function updateKpiDefinitions(changes: readonly DefinitionChange[]): Promise<void> {
  return writeAtomically(changes.map(toUpdate));
}

export async function deleteKpiDefinition(id: string): Promise<void> {
  await writeAtomically([{ action: 'delete', document: definitionDocument(id) }]);
}
