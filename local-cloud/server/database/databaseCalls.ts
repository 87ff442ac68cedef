// Single questions to the database: transactions, counts and sums, and the queries of the SDK's small edition.
import type { Caller } from '../../contract';
import type { AccessGuard } from '../accessGuard';
import { type Failure, refusalOf } from '../failures';
import type { Project } from '../project';
import { Refusal } from '../refusal';
import { commitWrites } from './commits';
import type { DocumentState } from './documentState';
import { Query, type StructuredQuery } from './query';
import { microsToText } from './time';
import { isNumber } from './valueOrder';
import { toWireNumber, type WireValue } from './wireValues';
import { documentNameOf, type WireWrite } from './writes';

interface Aggregation {
  alias: string;
  count?: { upTo?: string };
  sum?: { field: { fieldPath: string } };
  avg?: { field: { fieldPath: string } };
}
export interface DatabaseCall {
  documents?: string[];
  writes?: WireWrite[];
  structuredQuery?: StructuredQuery;
  structuredAggregationQuery?: { structuredQuery: StructuredQuery; aggregations: Aggregation[] };
}

export class DatabaseCalls {
  constructor(
    private readonly project: Project,
    private readonly guard: AccessGuard,
    private readonly caller: Caller | null,
  ) {}

  /** Notes the call; a failure that the test wants is returned, a refusal thrown. */
  meet(call: DatabaseCall): Failure | null {
    const query = call.structuredQuery ?? call.structuredAggregationQuery?.structuredQuery;
    const names = call.documents ?? call.writes?.map(documentNameOf);
    const failure = this.project.failures?.take({
      call: call.writes ? 'write' : 'read',
      paths: names?.map((name) => this.project.toPath(name)) ?? [
        query?.from[0]?.collectionId ?? '',
      ],
      uid: this.caller?.uid ?? '',
      content: call,
    });
    if (failure?.how === 'refuse') throw refusalOf(failure);
    return failure ?? null;
  }

  /** The JSON text of the answer; `parent` is the resource name in which the query searches. */
  answer(operation: string, parent: string, call: DatabaseCall): string {
    const readTime = microsToText(this.project.documents.clock.now());
    const { structuredAggregationQuery, structuredQuery } = call;
    if (operation === 'commit') {
      const { project, guard, caller } = this;
      return JSON.stringify(commitWrites(project, guard, caller, call.writes ?? []));
    }
    if (operation === 'batchGet') {
      const found = (call.documents ?? []).map((name) => this.find(name, readTime));
      return `[${found.join(',')}]`;
    }
    if (operation === 'runQuery' && structuredQuery) {
      const found = this.search(parent, structuredQuery, 'run').map(
        (document) =>
          `{"document":${document.toWireText(this.project.root)},"readTime":"${readTime}"}`,
      );
      return found.length ? `[${found.join(',')}]` : JSON.stringify([{ readTime }]);
    }
    if (operation === 'runAggregationQuery' && structuredAggregationQuery) {
      const { aggregations } = structuredAggregationQuery;
      const fields = aggregations.flatMap(({ sum, avg }) => (sum ?? avg)?.field.fieldPath ?? []);
      // As with the real service, one question is about one set of documents: a sum beside a count narrows the count.
      const found = this.search(
        parent,
        structuredAggregationQuery.structuredQuery,
        'collect',
        fields,
      ).filter((document) => fields.every((field) => document.comparable(field, fields)));
      const aggregateFields = Object.fromEntries(
        aggregations.map((one) => [one.alias, aggregate(one, found)]),
      );
      return JSON.stringify([{ result: { aggregateFields }, readTime }]);
    }
    throw new Refusal('INVALID_ARGUMENT', `Unknown operation ${operation}.`);
  }

  private find(name: string, readTime: string): string {
    const { documents, root } = this.project;
    const path = this.project.toPath(name);
    const document = documents.get(path);
    this.guard.requireDocument(documents, this.caller, path, document);
    return document
      ? `{"found":${document.toWireText(root)},"readTime":"${readTime}"}`
      : JSON.stringify({ missing: name, readTime });
  }

  private search(
    parent: string,
    structuredQuery: StructuredQuery,
    how: 'run' | 'collect',
    summed?: readonly string[],
  ): DocumentState[] {
    const { documents, indexes, root } = this.project;
    indexes.require(structuredQuery, summed);
    const query = new Query(root, this.project.toPath(parent), structuredQuery);
    const found = query[how](documents);
    this.guard.requireFound(documents, this.caller, query, found);
    return found;
  }
}

function aggregate({ count, sum, avg }: Aggregation, found: readonly DocumentState[]): WireValue {
  if (count) {
    return { integerValue: String(Math.min(found.length, Number(count.upTo ?? found.length))) };
  }
  const fieldPath = (sum ?? avg)?.field.fieldPath ?? '';
  const numbers = found.flatMap((document) => {
    const value = document.comparable(fieldPath, [fieldPath]);
    return value && isNumber(value) ? [Number(value.key)] : [];
  });
  const total = numbers.reduce((subtotal, one) => subtotal + one, 0);
  if (!avg) return toWireNumber(total);
  return numbers.length ? { doubleValue: total / numbers.length } : { nullValue: null };
}
