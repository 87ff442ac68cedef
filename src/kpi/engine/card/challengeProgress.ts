/*
 * Turns a challenge's value, goal and deadline into the texts, the achieved flag and the colour
 * that a card shows. Progress comes from comparing value with target; the status takes that
 * achieved flag from its caller and otherwise counts working days up to the deadline.
 */
import { toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import { countWorkingDays } from '@/core/calendar/workingDays';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { formatFigure, percentOf } from '@/kpi/engine/card/cardFigures';
import type { CardView } from '@/kpi/engine/card/cardView';
import { readDaysOff } from '@/kpi/engine/commercialCycle';

export interface ChallengeProgress {
  /** Not limited. */
  percent: number;
  isAchieved: boolean;
  targetText: string;
  /** "$ 300 de $ 500". */
  valuesText: string;
  /** "Falta $ 200"; "" once it is achieved. */
  gapText: string;
}

export function challengeProgress(value: number, target: number, type?: string): ChallengeProgress {
  const isAchieved = value >= target;
  const targetText = formatFigure(target, type);
  return {
    percent: percentOf(value, target),
    isAchieved,
    targetText,
    valuesText: `${formatFigure(value, type)} de ${targetText}`,
    gapText: isAchieved ? '' : `Falta ${formatFigure(target - value, type)}`,
  };
}

/** null when the card has no challenge of its own, or an incomplete one. */
export function ownChallengeProgress(view: CardView): ChallengeProgress | null {
  const { kpi } = view;
  // The target already worked out for the view wins; a 0 there falls back to the definition's own
  // figure.
  const target = view.challengeTarget || toFiniteNumber(kpi.challengeTargetValue);
  if (!kpi.isChallenge || !kpi.challengeDeadline || target <= 0) return null;
  return challengeProgress(view.challengeValue, target, kpi.challengeType);
}

export interface ChallengeStatus {
  text: string;
  color: string;
  icon: 'CheckCircle' | 'AlertTriangle' | 'Time';
}

const CALM = '#059669';

/** Today included; a challenge that hasn't begun counts from its start. */
function challengeDaysLeft(kpi: SysKpiDefinition, today: string): number {
  // ISO dates sort as text in date order, so this comparison picks the later of start and today.
  const start = toISODateString(kpi.challengeStartDate);
  return countWorkingDays(
    toLocalNoon(start > today ? start : today),
    toLocalNoon(toISODateString(kpi.challengeDeadline)),
    kpi.challengeIncludeSaturdays ?? kpi.includeSaturdays,
    readDaysOff(kpi.challengeExcludedDates ?? kpi.excludedDates),
  );
}

export function challengeStatus(
  kpi: SysKpiDefinition,
  isAchieved: boolean,
  today: string,
): ChallengeStatus {
  if (isAchieved) return { text: 'LOGRADO', color: CALM, icon: 'CheckCircle' };
  const daysLeft = challengeDaysLeft(kpi, today);
  // A total of 0 becomes 1, so a single day left already gives 100 per cent and the calm colour.
  const shareLeft = percentOf(daysLeft, toFiniteNumber(kpi.challengeTotalDays) || 1);
  const text = daysLeft > 0 ? `${daysLeft} días` : 'Finalizado';
  // With 3 of 20 days left the share is 15 and the card turns red; with 8 of 20 it is 40, amber.
  // No days left gives 0, so "Finalizado" is red too.
  if (shareLeft < 20) return { text, color: '#dc2626', icon: 'AlertTriangle' };
  return { text, color: shareLeft < 50 ? '#d97706' : CALM, icon: 'Time' };
}
