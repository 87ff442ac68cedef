import { useState } from 'react';

/** The same array for as long as it holds the same things, so that effects which depend on it don't run again. */
export function useStableList<T>(list: readonly T[]): readonly T[] {
  const [kept, keep] = useState(list);
  const isSame =
    list === kept ||
    (list.length === kept.length && list.every((entry, index) => entry === kept[index]));
  if (isSame) return kept;
  keep(list);
  return list;
}
