import { readShownDate } from '@/core/formatting/dateFormats';
import { rememberForList } from '@/core/lists/rememberForList';
import { normalizeStatusCode } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis, type TimestampLike } from '@/core/time/timestamps';

/** Milliseconds since 1970, 0 without a time; a YYYY-MM-DD text lies on that local day. */
export const auditMillis = (value: unknown): number =>
  readTimestampMillis(typeof value === 'string' ? readShownDate(value) : value);

/** The first of the stored moments that can be read. */
export const firstMoment = (...values: readonly (TimestampLike | undefined)[]): TimestampLike =>
  values.find(auditMillis) ?? null;

export const upperText = (value: unknown): string => toTrimmedText(value).toUpperCase();

/** Upper case with blanks as "_"; accents stay. */
export const underscored = (value: unknown): string => upperText(value).replace(/\s+/g, '_');

/** As `normalizeStatusCode`, with hyphens counting as blanks. */
export const codeForm = (value: unknown): string =>
  normalizeStatusCode(toTrimmedText(value).replaceAll('-', ' '));

/** Upper case, letters A to Z and digits only. */
export const skuMatchKey = (value: unknown): string => upperText(value).replace(/[^A-Z0-9]/g, '');

export const containsAny = (text: string, ...parts: readonly string[]): boolean =>
  parts.some((part) => text.includes(part));

export const startsWithAny = (text: string, ...beginnings: readonly string[]): boolean =>
  beginnings.some((beginning) => text.startsWith(beginning));

/** Finds the rows in one of whose fields a text occurs, whatever its capitals. Each list is read once. */
export function createRowSearch<Row extends object>(fields: readonly (keyof Row)[]) {
  // A line for each field, so that no match runs from one into the next.
  const textsOf = rememberForList((rows: readonly Row[]) =>
    rows.map((row) =>
      fields
        .map((field) => row[field])
        .join('\n')
        .toLowerCase(),
    ),
  );
  return (rows: Row[], searchTerm: string): Row[] => {
    const term = searchTerm.trim().toLowerCase();
    if (!term) return rows;
    const texts = textsOf(rows);
    return rows.filter((_, place) => texts[place]?.includes(term));
  };
}

/** Equal times keep their order. */
export function sortByTime<Row>(
  rows: readonly Row[],
  timeOf: (row: Row) => unknown,
  first: 'oldest' | 'newest',
): Row[] {
  const sign = first === 'oldest' ? 1 : -1;
  return rows
    .map((row) => ({ row, millis: auditMillis(timeOf(row)) }))
    .sort((a, b) => sign * (a.millis - b.millis))
    .map(({ row }) => row);
}

/** Of equal times the later record wins. */
export function latestOf<Row>(
  rows: readonly Row[],
  timeOf: (row: Row) => unknown,
): Row | undefined {
  return sortByTime(rows, timeOf, 'oldest').at(-1);
}

/** The rows under their keys, in their order; those with an empty key are left out. */
export function groupByKey<Row>(
  rows: readonly Row[],
  keyOf: (row: Row) => string,
): ReadonlyMap<string, Row[]> {
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const key = keyOf(row);
    const group = groups.get(key);
    if (group) group.push(row);
    else if (key) groups.set(key, [row]);
  }
  return groups;
}

/** The set with the id taken out when it is in, else put in. */
export function toggledId(ids: ReadonlySet<string>, id: string): ReadonlySet<string> {
  const next = new Set(ids);
  if (!next.delete(id)) next.add(id);
  return next;
}
