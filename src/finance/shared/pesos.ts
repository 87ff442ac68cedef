import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';
import { toFiniteNumber } from '@/core/formatting/numbers';

/** Whole pesos, with the format's own minus sign and never "-0". */
export const formatPesos = (amount: unknown): string =>
  formatAccountingAmount(Math.round(toFiniteNumber(amount)) || 0);

/** What can't be read counts as 0. */
export const sumOf = <T>(records: readonly T[], amountOf: (record: T) => unknown): number =>
  records.reduce((sum, record) => sum + toFiniteNumber(amountOf(record)), 0);

export const percentOf = (part: number, whole: number): number =>
  whole > 0 ? (part * 100) / whole : 0;
