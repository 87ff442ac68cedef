import { toLocalNoon } from '@/core/calendar/calendarDates';
import { getPeriodRange } from '@/core/calendar/periods';
import { countWorkingDays } from '@/core/calendar/workingDays';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { foldText } from '@/core/text/foldText';
import { distinctTexts } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { normalizeIdentifier } from '@/core/users/userNames';
import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import type { KpiCycleConfig } from '@/kpi/dashboard/card/kpiCycleConfig';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { isCommercialCycleKpi, readDaysOff } from '@/kpi/engine/commercialCycle';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';

export interface WorkDaySettings {
  includeSaturdays: boolean;
  /** Extra days off, YYYY-MM-DD. */
  excludedDates: readonly string[];
}

/** Both days included. */
export interface WorkPeriod extends WorkDaySettings {
  /** YYYY-MM-DD or "GLOBAL_START". */
  startDate: string;
  /** YYYY-MM-DD. */
  endDate: string;
}

/** A card's own challenge, or that of the commercial cycle. */
export interface CardChallenge extends WorkPeriod {
  /** As stored; `challengeMetricKey` gives what is computed for it. */
  fieldKey: string;
  targetValue: number;
}

/** Metric, period and working days of one card. */
export interface CardFrame extends WorkPeriod {
  metricKey: string;
  isCycleCard: boolean;
  workingDays: number;
  challenge: CardChallenge | null;
}

export const DAILY_SALES_KEY = 'meta_diaria';

/** A card titled as daily sales shows them, whatever its key. */
export function cardMetricKey({ fieldKey, label }: Pick<SysKpiDefinition, 'fieldKey' | 'label'>) {
  return /ventas diarias|venta diaria/.test(foldText(label)) ? DAILY_SALES_KEY : fieldKey;
}

/** A challenge on the daily sales is one on the sales of all its days. */
export const challengeMetricKey = ({ fieldKey }: CardChallenge): string =>
  fieldKey === DAILY_SALES_KEY ? 'ventas_totales' : fieldKey;

/** 0 for a period without a start. */
export function workingDaysOf(period: WorkPeriod, from = period.startDate): number {
  const { endDate, includeSaturdays, excludedDates } = period;
  return countWorkingDays(toLocalNoon(from), toLocalNoon(endDate), includeSaturdays, excludedDates);
}

/** The rule that names the user by id or user name; the rule of a role is none. */
export function ownPayRule(
  user: AdminUser,
  rules: readonly RemuneracionRule[],
): RemuneracionRule | undefined {
  const names = [user.id, user.username].map(normalizeIdentifier);
  return rules.find(({ userId }) => userId && names.includes(normalizeIdentifier(userId)));
}

/** The cycle's days, with the Saturdays and further days off of the user's rule, else of the user. */
function resolveWorkDaySettings(
  user: AdminUser | null | undefined,
  cycle: KpiCycleConfig,
  rules: readonly RemuneracionRule[],
): WorkDaySettings {
  const own = user ? (ownPayRule(user, rules) ?? user) : undefined;
  return {
    includeSaturdays: (own?.includeSaturdays ?? cycle.includeSaturdays) === true,
    excludedDates: distinctTexts([...cycle.excludedDates, ...readDaysOff(own?.excludedDates)]),
  };
}

/** A card keeps the dates of an earlier custom range; they count only while it has that period. */
function customDates(kpi: SysKpiDefinition): [start: string, end: string] {
  const count = kpi.period === 'CUSTOM' || isCommercialCycleKpi(kpi);
  return count ? [kpi.customStartDate ?? '', kpi.customEndDate ?? ''] : ['', ''];
}

function cardPeriod(kpi: SysKpiDefinition, scope: CardScope): WorkPeriod {
  const { cycle, user, remuneracionRules } = scope;
  if (isCommercialCycleKpi(kpi)) {
    const { startDate, endDate } = cycle;
    return { startDate, endDate, ...resolveWorkDaySettings(null, cycle, []) };
  }
  const { start, end } = getPeriodRange(kpi.period, scope.day, ...customDates(kpi));
  const { includeSaturdays, excludedDates } = resolveWorkDaySettings(
    user,
    cycle,
    remuneracionRules,
  );
  const ownSaturdays = kpi.fieldKey === DAILY_SALES_KEY ? undefined : kpi.includeSaturdays;
  return {
    startDate: start,
    endDate: end,
    includeSaturdays: ownSaturdays ?? includeSaturdays,
    excludedDates,
  };
}

/** Null for a card without one. Without a start it begins on `day`. */
function readCardChallenge(kpi: SysKpiDefinition, day: string): CardChallenge | null {
  const fieldKey = kpi.challengeFieldKey || kpi.fieldKey;
  if (!kpi.isChallenge || !kpi.challengeDeadline || !fieldKey) return null;
  return {
    fieldKey,
    targetValue: toFiniteNumber(kpi.challengeTargetValue ?? kpi.targetValue),
    startDate: kpi.challengeStartDate || day,
    endDate: kpi.challengeDeadline,
    includeSaturdays: kpi.challengeIncludeSaturdays ?? kpi.includeSaturdays ?? false,
    excludedDates: distinctTexts(readDaysOff(kpi.challengeExcludedDates ?? kpi.excludedDates)),
  };
}

export function buildCardFrame(kpi: SysKpiDefinition, scope: CardScope): CardFrame {
  const period = cardPeriod(kpi, scope);
  return {
    ...period,
    metricKey: cardMetricKey(kpi),
    isCycleCard: isCommercialCycleKpi(kpi),
    workingDays: workingDaysOf(period),
    challenge: readCardChallenge(kpi, scope.day),
  };
}

export function cardContext(
  kpi: SysKpiDefinition,
  frame: CardFrame,
  scope: CardScope,
  records: CardRecords,
): KpiContext {
  const { forcedContextId, forcedContextName } = scope;
  const [kpiCustomStartDate, kpiCustomEndDate] = customDates(kpi);
  return {
    ...records,
    startDate: frame.startDate,
    endDate: frame.endDate,
    workingDays: frame.workingDays,
    includeSaturdays: frame.includeSaturdays,
    excludedDates: frame.excludedDates,
    kpiPeriod: kpi.period || 'MONTH',
    kpiCustomStartDate,
    kpiCustomEndDate,
    targetValue: kpi.targetValue,
    challengeUseManualDates: kpi.challengeUseManualDates,
    challengeSelectedDates: kpi.challengeSelectedDates ?? [],
    userContext: scope.user,
    forcedContextType: scope.context,
    forcedContextId,
    ...(scope.context === 'PROVIDER' && {
      providerId: forcedContextId,
      providerName: forcedContextName,
    }),
  };
}

/** The card's context over the days of a challenge, or over those up to `until`. */
export function challengeContext(
  context: KpiContext,
  challenge: CardChallenge,
  until = challenge.endDate,
): KpiContext {
  const { startDate, targetValue, includeSaturdays, excludedDates } = challenge;
  return {
    ...context,
    startDate,
    endDate: until,
    // The sales metrics go by these, the others by the two above.
    kpiPeriod: 'CUSTOM',
    kpiCustomStartDate: startDate,
    kpiCustomEndDate: until,
    targetValue,
    workingDays: workingDaysOf(challenge),
    includeSaturdays,
    excludedDates,
    challengeUseManualDates: false,
    challengeSelectedDates: [],
  };
}

/** The card's context for the whole company, whoever's figures the card shows. */
export const companyContext = (context: KpiContext): KpiContext => ({
  ...context,
  peds: context.globalPeds,
  visits: context.globalVisits,
  userContext: undefined,
  forcedContextId: undefined,
  forcedContextType: 'GLOBAL',
});
