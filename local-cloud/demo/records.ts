import { type Database, type Fields, Moment, type Value } from '../contract';

/** A `Date` becomes a moment; members without a value are left out. */
function toValue(value: unknown): Value | undefined {
  if (value === null || typeof value === 'string' || typeof value === 'boolean') return value;
  if (typeof value === 'number') return value;
  if (value instanceof Date) return Moment.fromMillis(value.getTime());
  if (Array.isArray(value)) return value.map((entry) => toValue(entry) ?? null);
  return typeof value === 'object' ? toFields(value) : undefined;
}

export function toFields(record: object): Fields {
  const fields: Fields = {};
  for (const [name, entry] of Object.entries(record)) {
    const value = toValue(entry);
    if (value !== undefined) fields[name] = value;
  }
  return fields;
}

/** Documents at a time: a write of the whole company at once would hold everything twice. */
const BATCH = 2000;

/** Collects the company's documents and stores them in large batches. */
export class RecordWriter {
  private waiting: [path: string, fields: Fields][] = [];

  /** With `keepExisting` a document that is there already stays as it is. */
  constructor(
    private readonly db: Database,
    private readonly keepExisting = false,
  ) {}

  /** The record's `id` names the document and is not stored. */
  put<T extends { id?: string }>(collection: string, { id, ...record }: T): void {
    if (!id) throw new Error(`A record of ${collection} has no id.`);
    this.set(`${collection}/${id}`, record);
  }

  putAll<T extends { id?: string }>(collection: string, records: Iterable<T>): void {
    for (const record of records) this.put(collection, record);
  }

  set(path: string, record: object): void {
    this.waiting.push([path, toFields(record)]);
    if (this.waiting.length >= BATCH) this.store();
  }

  /** Stores what is still waiting. */
  store(): void {
    const documents = this.waiting;
    this.waiting = [];
    this.db.transaction((tx) => {
      for (const [path, fields] of documents) {
        if (!this.keepExisting || !tx.get(path)) tx.set(path, fields);
      }
    });
  }
}
