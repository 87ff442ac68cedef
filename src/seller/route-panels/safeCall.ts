/** The same function, giving nothing when it throws or is missing; a rejected promise isn't caught. */
export function safeCall<A extends unknown[], R>(
  fn: ((...args: A) => R) | null | undefined,
): (...args: A) => R | undefined {
  return (...args) => {
    try {
      return fn?.(...args);
    } catch {
      return undefined;
    }
  };
}
