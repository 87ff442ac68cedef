import { getPeriodRange } from '@/core/calendar/periods';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

// The seller's first screen loads this file: it imports the calendar and the timestamp reader, nothing else.

/** How a challenge is shown. */
export interface ChallengeLook {
  /** "" when it has none of its own. */
  title: string;
  displayMode: 'compact' | 'detailed';
  colorMode: 'custom' | 'card';
  color: string;
  /** Pixels, 4 to 16. */
  barHeight: number;
  textAlign: 'left' | 'center' | 'right';
  showStatus: boolean;
  showValues: boolean;
  showPercentage: boolean;
  showGap: boolean;
  showDailyTarget: boolean;
}

/** The company-wide challenge of the commercial cycle. */
export interface RetoComercial extends ChallengeLook {
  fieldKey: string;
  fieldLabel: string;
  type: 'CURRENCY' | 'PERCENTAGE' | 'NUMBER';
  /** Above 0. */
  targetValue: number;
  /** YYYY-MM-DD, included. */
  startDate: string;
  /** YYYY-MM-DD, included. */
  endDate: string;
  /** Its own rule, not that of the cycle. */
  includeSaturdays: boolean;
  excludedDates: string[];
}

/** The working cycle of the whole company. */
export interface CicloComercial {
  kpi: SysKpiDefinition | null;
  /** YYYY-MM-DD, or "GLOBAL_START" for a cycle without lower bound. */
  startDate: string;
  /** YYYY-MM-DD. */
  endDate: string;
  includeSaturdays: boolean;
  /** Extra days off, YYYY-MM-DD. */
  excludedDates: string[];
  label: string;
  challenge: RetoComercial | null;
}

type Definitions = readonly SysKpiDefinition[] | null;

/** Of a card whose definition names none. */
export const DEFAULT_CARD_COLOR = '#3b82f6';

export function isCommercialCycleKpi(definition: SysKpiDefinition | null | undefined): boolean {
  return definition?.fieldKey === 'sys_ciclo_comercial' || definition?.isCommercialCycle === true;
}

export function listCommercialCycleKpis(definitions?: Definitions): SysKpiDefinition[] {
  return (definitions ?? []).filter(isCommercialCycleKpi);
}

const changedAt = ({ updatedAt, createdAt }: SysKpiDefinition) =>
  readTimestampMillis(updatedAt || createdAt);

function byPrecedence(a: SysKpiDefinition, b: SysKpiDefinition): number {
  return (
    changedAt(b) - changedAt(a) ||
    (a.order ?? 0) - (b.order ?? 0) ||
    String(a.id ?? '').localeCompare(String(b.id ?? ''))
  );
}

/** The one that holds: active ones first, then the newest. */
export function pickCommercialCycleKpi(definitions?: Definitions): SysKpiDefinition | null {
  const cycles = listCommercialCycleKpis(definitions).sort(byPrecedence);
  return cycles.find(({ active }) => active !== false) ?? cycles[0] ?? null;
}

/** Stored days off; none when something else than a list is stored. */
export function readDaysOff(stored: string[] | undefined): string[] {
  return Array.isArray(stored) ? stored : [];
}

/** Pixels, 4 to 16. */
export function readChallengeBarHeight(stored: unknown): number {
  return Math.min(Math.max(Number(stored) || 8, 4), 16);
}

export function readTextAlign(stored: unknown): ChallengeLook['textAlign'] {
  return stored === 'center' || stored === 'right' ? stored : 'left';
}

/** The same for the cycle's challenge and for a card's own. */
export function readChallengeLook(kpi: SysKpiDefinition): ChallengeLook {
  return {
    title: String(kpi.challengeTitle ?? '').trim(),
    displayMode: kpi.challengeDisplayMode === 'compact' ? 'compact' : 'detailed',
    colorMode: kpi.challengeColorMode === 'custom' ? 'custom' : 'card',
    color: kpi.challengeColor || kpi.cardIconColor || DEFAULT_CARD_COLOR,
    barHeight: readChallengeBarHeight(kpi.challengeBarHeight),
    textAlign: readTextAlign(kpi.challengeTextAlign),
    showStatus: kpi.challengeShowStatus !== false,
    showValues: kpi.challengeShowValues !== false,
    showPercentage: kpi.challengeShowPercentage !== false,
    showGap: kpi.challengeShowGap !== false,
    showDailyTarget: kpi.challengeShowDailyTarget !== false,
  };
}

/** An incomplete challenge is none. */
function readChallenge(kpi: SysKpiDefinition): RetoComercial | null {
  const {
    challengeFieldKey: fieldKey,
    challengeStartDate: startDate,
    challengeDeadline: endDate,
    challengeType: type,
  } = kpi;
  const targetValue = Number(kpi.challengeTargetValue);
  if (kpi.isChallenge !== true || !fieldKey || !startDate || !endDate || !(targetValue > 0)) {
    return null;
  }
  return {
    fieldKey,
    fieldLabel: kpi.challengeFieldLabel || fieldKey,
    type: type === 'CURRENCY' || type === 'PERCENTAGE' ? type : 'NUMBER',
    targetValue,
    startDate,
    endDate,
    includeSaturdays: kpi.challengeIncludeSaturdays === true,
    excludedDates: readDaysOff(kpi.challengeExcludedDates),
    ...readChallengeLook(kpi),
  };
}

/** As it stands on `today`, YYYY-MM-DD. Never throws; without a cycle definition the current month. */
export function resolveCommercialCycle(
  definitions: Definitions | undefined,
  today: string,
): CicloComercial {
  const kpi = pickCommercialCycleKpi(definitions);
  const { start, end } = getPeriodRange(
    kpi?.period,
    today,
    kpi?.customStartDate,
    kpi?.customEndDate,
  );
  return {
    kpi,
    startDate: start,
    endDate: end,
    includeSaturdays: kpi?.includeSaturdays === true,
    excludedDates: readDaysOff(kpi?.excludedDates),
    label: kpi?.label || 'Ciclo Comercial',
    challenge: kpi && readChallenge(kpi),
  };
}
