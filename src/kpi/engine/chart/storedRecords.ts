const isObject = (value: unknown): boolean => typeof value === 'object' && value !== null;

/** The records of a list in a point's detail. Details arrive as JSON, so the list may be none or have holes. */
export function storedRecords<T extends object>(list: readonly T[] | undefined): readonly T[] {
  if (!Array.isArray(list)) return [];
  return list.every(isObject) ? list : list.filter(isObject);
}
