export const DAY_MILLIS = 86_400_000;

/** To the nearest tenth, halves upward. */
export const toOneDecimal = (value: number): number => Math.round(value * 10) / 10;

export const totalOf = <T>(records: readonly T[], amountOf: (record: T) => number): number =>
  records.reduce((total, record) => total + amountOf(record), 0);
