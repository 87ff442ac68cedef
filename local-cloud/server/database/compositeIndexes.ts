// The real service answers some queries only by an index made for them. Single fields have theirs by themselves.
import { Refusal } from '../refusal';
import type { StructuredQuery, WireFilter } from './query';

interface IndexedField {
  fieldPath: string;
  order?: 'ASCENDING' | 'DESCENDING';
  arrayConfig?: 'CONTAINS';
}
/** As it stands in firestore.indexes.json. */
export interface CompositeIndex {
  collectionGroup: string;
  queryScope: 'COLLECTION';
  fields: IndexedField[];
}

/** Comparisons with certain values; the others ask for a range. */
const SEEKING = ['EQUAL', 'IN', 'ARRAY_CONTAINS', 'ARRAY_CONTAINS_ANY', 'IS_NULL', 'IS_NAN'];

function comparisonsIn({ compositeFilter, fieldFilter, unaryFilter }: WireFilter): {
  op: string;
  fieldPath: string;
}[] {
  const single = fieldFilter ?? unaryFilter;
  return single
    ? [{ op: single.op, fieldPath: single.field.fieldPath }]
    : (compositeFilter?.filters.flatMap(comparisonsIn) ?? []);
}

/** First the fields of which certain values are `sought`, then those that order the documents or are summed. */
function fieldsOf({ where, orderBy = [] }: StructuredQuery, summed: readonly string[]) {
  const comparisons = where ? comparisonsIn(where) : [];
  const fields = new Map<string, IndexedField>();
  const add = (field: IndexedField) => {
    // Every index ends with the document's name.
    const { fieldPath } = field;
    if (fieldPath !== '__name__' && !fields.has(fieldPath)) fields.set(fieldPath, field);
  };
  for (const { op, fieldPath } of comparisons) {
    if (op.startsWith('ARRAY')) add({ fieldPath, arrayConfig: 'CONTAINS' });
    else if (SEEKING.includes(op)) add({ fieldPath, order: 'ASCENDING' });
  }
  const sought = fields.size;
  for (const { field, direction } of orderBy) {
    add({ ...field, order: direction === 'DESCENDING' ? 'DESCENDING' : 'ASCENDING' });
  }
  // A range orders the documents, too.
  const ranges = comparisons.map(({ fieldPath }) => fieldPath).sort();
  for (const fieldPath of [...ranges, ...summed]) add({ fieldPath, order: 'ASCENDING' });
  return { fields: [...fields.values()], sought };
}

/** The index that a query lacks, or null; `summed` are the fields of its sums and averages. */
export function missingIndex(
  indexes: readonly CompositeIndex[],
  query: StructuredQuery,
  summed: readonly string[] = [],
): CompositeIndex | null {
  const { fields, sought } = fieldsOf(query, summed);
  if (fields.length < 2 || fields.length === sought) return null;
  const collectionGroup = query.from[0]?.collectionId ?? '';
  const needed: CompositeIndex = { collectionGroup, queryScope: 'COLLECTION', fields };
  /** Only the fields of sought values may change places. */
  const keyOf = (index: CompositeIndex) => {
    const texts = index.fields.map(
      ({ fieldPath, order, arrayConfig }) => `${fieldPath} ${order ?? arrayConfig}`,
    );
    return [index.collectionGroup, ...texts.splice(0, sought).sort(), ...texts].join();
  };
  const key = keyOf(needed);
  return indexes.some((index) => keyOf(index) === key) ? null : needed;
}

export class IndexGuard {
  private readonly told = new Set<string>();

  constructor(
    private readonly indexes: readonly CompositeIndex[],
    /** Whether a query without its index is refused, or only told of. */
    private readonly refuses: boolean,
  ) {}

  require(query: StructuredQuery, summed?: readonly string[]): void {
    const missing = missingIndex(this.indexes, query, summed);
    if (!missing) return;
    const text = `The query requires an index. Add it to firestore.indexes.json: ${JSON.stringify(missing)}`;
    // Told of in any case: some callers do without the answer.
    if (!this.told.has(text)) console.warn(text);
    this.told.add(text);
    if (this.refuses) throw new Refusal('FAILED_PRECONDITION', text);
  }
}
