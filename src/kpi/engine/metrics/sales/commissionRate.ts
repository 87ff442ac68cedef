import { toFiniteNumber } from '@/core/formatting/numbers';
import type { CommissionTier } from '@/core/records/remuneracionRule';

/** Without a division: 11,500,000 ÷ 10,000,000 × 100 comes out a hair below 115. */
export function reachesPercent(value: number, goal: number, percent: number): boolean {
  return value * 100 >= percent * goal;
}

/** A fraction: 0.05 is 5 %. The highest tier reached gives it, the earlier of two equal ones. */
export function commissionRateFor(
  sales: number,
  goal: number | undefined,
  tiers: readonly CommissionTier[],
  defaultRate: number,
): number {
  if (!goal || goal <= 0) return defaultRate;
  const reached = tiers
    .toSorted((a, b) => b.minPercentage - a.minPercentage)
    .find((tier) => reachesPercent(sales, goal, tier.minPercentage));
  return reached ? toFiniteNumber(reached.rate) : defaultRate;
}
