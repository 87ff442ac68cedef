/** Earliest first; what has no readable moment (0) comes last. Equal ones keep their order. */
export function sortEarliestFirst<T>(rows: readonly T[], millisOf: (row: T) => number): T[] {
  return rows
    .map((row) => ({ row, millis: millisOf(row) || Number.MAX_SAFE_INTEGER }))
    .sort((a, b) => a.millis - b.millis)
    .map(({ row }) => row);
}
