import { randomBytes } from 'node:crypto';
import {
  type Comparison,
  type Database,
  type Fields,
  Moment,
  type Question,
  type StoredDocument,
  type Transaction,
  type Value,
} from '../../contract';
import type { IndexGuard } from './compositeIndexes';
import type { DocumentState } from './documentState';
import type { DocumentStore, PendingChanges } from './documentStore';
import { splitFieldPath, withFieldAt } from './fieldPaths';
import { Query, type StructuredQuery, type WireFilter } from './query';
import { toFields, toWire, toWireFields, type WireFields, type WireValue } from './wireValues';

const operators: Record<Comparison, string> = {
  '==': 'EQUAL',
  '!=': 'NOT_EQUAL',
  '<': 'LESS_THAN',
  '<=': 'LESS_THAN_OR_EQUAL',
  '>': 'GREATER_THAN',
  '>=': 'GREATER_THAN_OR_EQUAL',
  in: 'IN',
  'array-contains': 'ARRAY_CONTAINS',
};

function toQuery(
  collection: string,
  { where = [], orderBy = [], limit }: Question,
  indexes: IndexGuard,
): Query {
  const slash = collection.lastIndexOf('/');
  const filters = where.map(
    ([fieldPath, comparison, value]): WireFilter =>
      value === null && comparison === '=='
        ? { unaryFilter: { op: 'IS_NULL', field: { fieldPath } } }
        : {
            fieldFilter: {
              op: operators[comparison],
              field: { fieldPath },
              value: toWire(value),
            },
          },
  );
  const query: StructuredQuery = {
    from: [{ collectionId: collection.slice(slash + 1) }],
    ...(filters.length && { where: { compositeFilter: { op: 'AND', filters } } }),
    orderBy: orderBy.map(([fieldPath, direction]) => ({
      field: { fieldPath },
      direction: direction === 'desc' ? 'DESCENDING' : 'ASCENDING',
    })),
    limit,
  };
  indexes.require(query);
  return new Query('', collection.slice(0, Math.max(0, slash)), query);
}

/** Records inside records are joined field by field; everything else, lists too, is replaced. */
function merged(old: WireFields, added: WireFields): WireFields {
  const fields = { ...old };
  for (const [name, value] of Object.entries(added)) {
    const inner = value.mapValue?.fields;
    const before: WireValue | undefined = Object.hasOwn(old, name) ? old[name] : undefined;
    fields[name] =
      inner && Object.keys(inner).length
        ? { mapValue: { fields: merged(before?.mapValue?.fields ?? {}, inner) } }
        : value;
  }
  return fields;
}

/** Its fields are read when somebody asks for them: of thousands of documents, not all may be wanted. */
function toStoredDocument(document: DocumentState): StoredDocument {
  let fields: Fields | undefined;
  return {
    id: document.id,
    path: document.path,
    get fields() {
      fields ??= toFields(document.readFields());
      return fields;
    },
  };
}

class DatabaseTransaction implements Transaction {
  readonly now: Moment;

  constructor(
    private readonly pending: PendingChanges,
    private readonly indexes: IndexGuard,
  ) {
    this.now = new Moment(pending.at);
  }

  get(path: string): Fields | null {
    const document = this.pending.get(path);
    return document && toFields(document.readFields());
  }
  find(collection: string, question: Question = {}): StoredDocument[] {
    return toQuery(collection, question, this.indexes).run(this.pending).map(toStoredDocument);
  }
  set(path: string, fields: Fields): void {
    this.pending.set(path, toWireFields(fields));
  }
  merge(path: string, fields: Fields): void {
    this.pending.set(
      path,
      merged(this.pending.get(path)?.readFields() ?? {}, toWireFields(fields)),
    );
  }
  update(path: string, fields: { [fieldPath: string]: Value | undefined }): void {
    const document = this.pending.get(path);
    if (!document) throw new Error(`There is no document ${path} to update.`);
    let changed = document.readFields();
    for (const [fieldPath, value] of Object.entries(fields)) {
      const names = splitFieldPath(fieldPath);
      changed = withFieldAt(changed, names, value === undefined ? undefined : toWire(value));
    }
    this.pending.set(path, changed);
  }
  delete(path: string): void {
    this.pending.delete(path);
  }
  newId(): string {
    return randomBytes(15).toString('base64url');
  }
}

/** The project's documents as callables and outside services see them. */
export const databaseOf = (store: DocumentStore, indexes: IndexGuard): Database => ({
  transaction: (work) =>
    store.transaction((pending) => work(new DatabaseTransaction(pending, indexes))),
});
