/** An added entry goes to the end: choices keep the order of picking. */
export const toggled = (picked: readonly string[], entry: string): string[] =>
  picked.includes(entry) ? picked.filter((other) => other !== entry) : [...picked, entry];
