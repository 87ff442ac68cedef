import { isDateInRange } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Incentivo } from '@/core/records/incentivo';

export interface ActiveChallenge {
  /** Pesos. */
  target: number;
  /** YYYY-MM-DD. */
  startDate: string;
  /** YYYY-MM-DD. */
  endDate: string;
}

const CATEGORIES: readonly string[] = ['RETO', 'BONO', 'CONCURSO'];

const hasTargetInPesos = ({ metricType }: Incentivo) =>
  !metricType || metricType === 'SALES_VOLUME' || metricType === 'OUTSTANDING_COLLABORATOR';

/** Assigned to everybody, or to that user. */
export function isIncentiveFor({ assignedUserId }: Incentivo, userId: string): boolean {
  return assignedUserId === 'ALL' || (userId !== '' && assignedUserId === userId);
}

/**
 * The incentive whose target replaces the user's sales goal on that date.
 * Incentives that count something else than sales are passed over.
 */
export function findActiveChallenge(
  incentives: readonly Incentivo[] | undefined,
  userId: string,
  date: string,
): ActiveChallenge | null {
  const challenge = incentives?.find(
    (incentive) =>
      CATEGORIES.includes(incentive?.category) &&
      hasTargetInPesos(incentive) &&
      isIncentiveFor(incentive, userId) &&
      isDateInRange(date, incentive.startDate, incentive.endDate),
  );
  if (!challenge) return null;
  const { targetValue, startDate, endDate } = challenge;
  return { target: toFiniteNumber(targetValue), startDate, endDate: endDate || date };
}
