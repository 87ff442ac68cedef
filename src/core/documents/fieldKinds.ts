import { readCalendarDate } from '@/core/calendar/calendarDates';
import { readTimestampDate } from '@/core/time/timestamps';

/** What a screen may have of a stored value: the very same value when it is sound, undefined for "absent". */
export type ValueReader = (stored: unknown) => unknown;

/** Whether the value holds named fields: no list, and no date or timestamp. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return (
    typeof value === 'object' &&
    value !== null &&
    !Array.isArray(value) &&
    !(value instanceof Date) &&
    !('toMillis' in value)
  );
}

function readText(stored: unknown): string | null | undefined {
  if (typeof stored === 'string' || stored === null) return stored;
  return Number.isFinite(stored) ? String(stored) : undefined;
}

/** Null passes all of these: writers store it for "none". */
const PLAIN_KINDS = {
  /** A number becomes its text. */
  text: readText,
  /** A text that names a day; a timestamp in its place becomes its local day, YYYY-MM-DD. */
  day: (stored) =>
    typeof stored === 'object' && stored !== null
      ? readCalendarDate(stored) || undefined
      : readText(stored),
  /** A number stored as a text stays a text; sum it through `toFiniteNumber`. */
  number: (stored) =>
    typeof stored === 'number' || typeof stored === 'string' || stored === null
      ? stored
      : undefined,
  /** Older forms such as "false" and 1 stay. */
  flag: (stored) => (typeof stored === 'object' && stored !== null ? undefined : stored),
  /** Any `TimestampLike`. */
  moment(stored) {
    if (typeof stored === 'boolean') return undefined;
    if (!isRecord(stored)) return Array.isArray(stored) ? undefined : stored;
    return typeof stored.seconds === 'number' || readTimestampDate(stored) ? stored : undefined;
  },
} satisfies Record<string, ValueReader>;

/** A plain kind, one made by `recordOf`, `listOf`, `mapOf`, `textOr` or `orNull`, or a function of your own. */
export type FieldKind = keyof typeof PLAIN_KINDS | ValueReader;

/** Fields that the table leaves out pass as they are. */
export type FieldKinds<T> = { readonly [Field in keyof T]?: FieldKind };

const readerOf = (kind: FieldKind): ValueReader =>
  typeof kind === 'function' ? kind : PLAIN_KINDS[kind];

type Fields = Record<string, unknown>;

/** Goes by the stored fields, which are far fewer than those of a table; copies at the first one that is damaged. */
function readFields(stored: Fields, readerFor: (field: string) => ValueReader | undefined): Fields {
  let sound = stored;
  for (const field in stored) {
    const value = stored[field];
    const read = value === undefined ? undefined : readerFor(field);
    const mended = read ? read(value) : value;
    if (Object.is(mended, value)) continue;
    if (sound === stored) sound = { ...stored };
    if (mended === undefined) delete sound[field];
    else sound[field] = mended;
  }
  return sound;
}

/**
 * The reader of one kind of record. A sound record comes back as the same object, a damaged one as a mended copy, and
 * anything else as a record without fields. `fallbacks` stand in for fields that are absent or null after reading; all
 * records share them, so never change one in place.
 */
export function createRecordReader<T extends object>(
  kinds: FieldKinds<T>,
  fallbacks: Partial<T> = {},
): (stored: unknown) => T {
  const readers = new Map<string, ValueReader>();
  for (const [field, kind] of Object.entries<FieldKind | undefined>(kinds)) {
    if (kind) readers.set(field, readerOf(kind));
  }
  const readerFor = (field: string) => readers.get(field);
  const standIns = Object.entries(fallbacks);
  return (stored) => {
    let record = isRecord(stored) ? readFields(stored, readerFor) : {};
    for (const [field, value] of standIns) {
      if ((record[field] ?? value) !== record[field]) record = { ...record, [field]: value };
    }
    return record as T;
  };
}

/** A record within a record; anything else counts as absent. */
export function recordOf<T extends object>(
  kinds: FieldKinds<T>,
  fallbacks?: Partial<T>,
): (stored: unknown) => T | undefined {
  const read = createRecordReader(kinds, fallbacks);
  return (stored) => (isRecord(stored) ? read(stored) : undefined);
}

/** What is no list is empty; entries that are null or count as absent are dropped. */
export function listOf<T>(kind: (stored: unknown) => T | undefined): (stored: unknown) => T[];
export function listOf(kind: 'text'): (stored: unknown) => string[];
export function listOf(kind: FieldKind): (stored: unknown) => unknown[];
export function listOf(kind: FieldKind): (stored: unknown) => unknown[] {
  const read = readerOf(kind);
  return (stored) => {
    if (!Array.isArray(stored)) return [];
    let mended: unknown[] | undefined;
    for (let place = 0; place < stored.length; place++) {
      const entry = read(stored[place]) ?? undefined;
      if (entry === undefined || !Object.is(entry, stored[place]))
        mended ??= stored.slice(0, place);
      if (entry !== undefined) mended?.push(entry);
    }
    return mended ?? stored;
  };
}

/** Values of one kind under free keys, such as prices by list; anything else counts as absent. */
export function mapOf(kind: FieldKind): ValueReader {
  const read = readerOf(kind);
  return (stored) => (isRecord(stored) ? readFields(stored, () => read) : undefined);
}

/** For a field that holds either a record or a text that names it. */
export function textOr(readRecord: ValueReader): ValueReader {
  return (stored) => (isRecord(stored) ? readRecord(stored) : readText(stored));
}

/** For a list or record whose writers store null for "none". */
export function orNull(read: ValueReader): ValueReader {
  return (stored) => (stored === null ? null : read(stored));
}
