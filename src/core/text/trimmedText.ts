/** Text of the value without blanks around it; "" for a missing value. */
export const toTrimmedText = (value: unknown): string => String(value ?? '').trim();

/** The first of the values that isn't blank, trimmed; "" when all are. */
export const firstFilledText = (...values: readonly unknown[]): string =>
  values.map(toTrimmedText).find(Boolean) ?? '';

/** The values as trimmed texts, without blank ones and repeats. */
export const distinctTexts = (values: readonly unknown[]): string[] => [
  ...new Set(values.map(toTrimmedText).filter(Boolean)),
];
