/**
 * Gives `derive(list)`, worked out once for each array and forgotten with it.
 * For indexes over lists that are replaced, never changed in place.
 */
export function rememberForList<T, R>(
  derive: (list: readonly T[]) => R,
): (list: readonly T[]) => R {
  const remembered = new WeakMap<readonly T[], { result: R }>();
  return (list) => {
    let entry = remembered.get(list);
    if (!entry) {
      entry = { result: derive(list) };
      remembered.set(list, entry);
    }
    return entry.result;
  };
}
