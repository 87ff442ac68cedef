import type { AccessCheck, Caller, Fields } from '../contract';
import type { DocumentState } from './database/documentState';
import type { DocumentSource } from './database/documentStore';
import type { Query } from './database/query';
import { toFields } from './database/wireValues';
import { noPermission } from './refusal';

type ReadDocument = (path: string) => Fields | null;

/** Role and profile are read again for every document that is checked, so what was read is kept. */
const readBefore = new WeakMap<DocumentState, Fields>();

function fieldsOf(document: DocumentState | null): Fields | null {
  if (!document) return null;
  let fields = readBefore.get(document);
  if (!fields) {
    fields = toFields(document.readFields());
    readBefore.set(document, fields);
  }
  return fields;
}

const readerOf =
  (source: DocumentSource): ReadDocument =>
  (path) =>
    fieldsOf(source.get(path));

/** Refuses what the access rules don't allow to somebody. */
export class AccessGuard {
  constructor(private readonly check: AccessCheck) {}

  private allowsReading(
    source: DocumentSource,
    caller: Caller | null,
    path: string,
    document: DocumentState | null,
  ): boolean {
    return this.check.allows({
      action: 'read',
      path,
      before: fieldsOf(document),
      after: null,
      caller,
      read: readerOf(source),
    });
  }

  /** Whether the caller may see everything that the query can ever find, so that nothing more is to be checked. */
  readsWhole(source: DocumentSource, caller: Caller | null, query: Query): boolean {
    // A collection of that name can appear anywhere later.
    if (query.searchesGroup) return false;
    return query
      .collectionsIn(source)
      .every((path) => this.check.readsWhole(path, caller, readerOf(source)));
  }

  requireDocument(
    source: DocumentSource,
    caller: Caller | null,
    path: string,
    document: DocumentState | null,
  ): void {
    const [collection = ''] = path.split(/\/[^/]*$/);
    if (this.check.readsWhole(collection, caller, readerOf(source))) return;
    if (!this.allowsReading(source, caller, path, document)) throw noPermission();
  }

  /** Each document found has to be allowed; when there is none, a document that doesn't exist. */
  requireFound(
    source: DocumentSource,
    caller: Caller | null,
    query: Query,
    found: readonly DocumentState[],
  ): void {
    if (this.readsWhole(source, caller, query)) return;
    const isAllowed = found.length
      ? found.every((document) => this.allowsReading(source, caller, document.path, document))
      : query
          .collectionsIn(source)
          .every((collection) => this.allowsReading(source, caller, `${collection}/-`, null));
    if (!isAllowed) throw noPermission();
  }

  /**
   * `source` is the transaction, with this write done. The rules see everything as it stood before: a person who writes
   * an own role doesn't hold it yet.
   */
  requireWrite(
    source: DocumentSource,
    caller: Caller | null,
    path: string,
    before: DocumentState | null,
    after: DocumentState | null,
    storedAt: number,
  ): void {
    const action = after ? (before ? 'change' : 'create') : 'delete';
    const isAllowed = this.check.allows({
      action,
      path,
      before: fieldsOf(before),
      after: fieldsOf(after),
      caller,
      storedAt,
      read: (other) => (other === path ? fieldsOf(before) : fieldsOf(source.get(other))),
    });
    if (!isAllowed) throw noPermission();
  }

  requireFile(
    source: DocumentSource,
    caller: Caller | null,
    file: {
      action: 'read' | 'create' | 'change' | 'delete';
      path: string;
      contentType: string;
      size: number;
    },
  ): void {
    if (!this.check.allowsFile({ ...file, caller, read: readerOf(source) })) throw noPermission();
  }
}

/** For a cloud without rules. */
export const everythingAllowed: AccessCheck = {
  readsWhole: () => true,
  allows: () => true,
  allowsFile: () => true,
};
