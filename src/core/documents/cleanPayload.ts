/** Whether the value is a plain record, also one made in another window; class instances have a longer chain. */
function isPlainRecord(value: object): boolean {
  const prototype = Object.getPrototypeOf(value);
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}

function clean(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.filter((item) => item !== undefined).map(clean);
  if (!isPlainRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).flatMap(([key, member]) =>
      member === undefined ? [] : [[key, clean(member)]],
    ),
  );
}

/**
 * A copy without members that are undefined, at every depth; null stays.
 * Dates, database timestamps and the database's field markers pass through untouched.
 * Every payload for the database or a callable goes through this.
 */
export function stripUndefinedDeep<T>(value: T): T {
  return clean(value) as T;
}
