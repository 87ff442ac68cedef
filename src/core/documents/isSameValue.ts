/** Compares as the database does: the order of members and members without a value don't count. */
export function isSameValue(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b) return false;
  if (Array.isArray(a) !== Array.isArray(b)) return false;
  const [membersA, membersB] = [a, b].map(
    (value) => new Map(Object.entries(value).filter(([, member]) => member !== undefined)),
  ) as [Map<string, unknown>, Map<string, unknown>];
  return (
    membersA.size === membersB.size &&
    [...membersA].every(([key, member]) => isSameValue(member, membersB.get(key)))
  );
}
