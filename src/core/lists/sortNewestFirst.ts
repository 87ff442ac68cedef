function isNewestFirst<T>(list: readonly T[], sortMillis: (record: T) => number): boolean {
  let previous = Number.POSITIVE_INFINITY;
  for (const record of list) {
    const millis = sortMillis(record);
    if (millis > previous) return false;
    previous = millis;
  }
  return true;
}

/** By milliseconds; the same list when it is in order already. */
export function sortNewestFirst<T>(list: T[], sortMillis: (record: T) => number): T[] {
  if (isNewestFirst(list, sortMillis)) return list;
  const keyed = list.map((record) => ({ record, key: sortMillis(record) }));
  return keyed.sort((a, b) => b.key - a.key).map(({ record }) => record);
}
