import { useState } from 'react';

/**
 * The same array for as long as it holds the same things, so that what depends on it isn't worked out again.
 * The things themselves must outlast a drawing: records of a list, texts, numbers.
 */
export function useStableList<T>(list: readonly T[]): readonly T[] {
  const [kept, keep] = useState(list);
  const isSame =
    list === kept ||
    (list.length === kept.length && list.every((entry, index) => Object.is(entry, kept[index])));
  if (isSame) return kept;
  keep(list);
  return list;
}
