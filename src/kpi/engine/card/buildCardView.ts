/*
 * Turns a card's props, a date and an id into the single CardView from which the card's components
 * draw. The value is first read as a number; then either the cycle's days or the goal gives a
 * percentage and a colour, and from these come the bar, the range colour and the texts. The day is
 * an argument, not read from the clock, so a caller can build the view for any date.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import {
  isLowerBetter,
  metricColor,
  PERFECT_DELIVERY_KEY,
  rangeColor,
} from '@/kpi/engine/card/cardColors';
import { formatFigure, percentOf, toBarPercent } from '@/kpi/engine/card/cardFigures';
import { parseMoneyText } from '@/kpi/engine/card/cardMoneyText';
import type { KpiCardBodyProps } from '@/kpi/engine/card/cardTypes';
import type { CardView } from '@/kpi/engine/card/cardView';
import { cycleDayProgress } from '@/kpi/engine/card/cycleDays';
import { isSeries } from '@/kpi/engine/card/seriesValue';
import {
  DEFAULT_CARD_COLOR,
  isCommercialCycleKpi,
  readTextAlign,
} from '@/kpi/engine/commercialCycle';

/**
 * The keys are unknown because the stored setting is looked up unchecked. A size that isn't listed
 * gets 1.8rem and no zoom in readLook.
 */
const VALUE_SIZES = new Map<unknown, { fontSize: string; zoom: number }>([
  ['xsmall', { fontSize: '0.9rem', zoom: 0.86 }],
  ['small', { fontSize: '1.1rem', zoom: 0.93 }],
  ['large', { fontSize: '2.5rem', zoom: 1.1 }],
  ['huge', { fontSize: '3.5rem', zoom: 1.2 }],
]);

/**
 * Some scales have two names, such as xlarge and xl. An unlisted name draws at scale 1.
 */
const DRAWING_SCALES = new Map<unknown, number>([
  ['mini', 0.6],
  ['compact', 0.8],
  ['small', 0.8],
  ['large', 1.35],
  ['xlarge', 1.7],
  ['xl', 1.7],
]);

/**
 * The flex counterparts of the text alignments, for placing boxes instead of words.
 */
const BOX_ALIGNS = { left: 'flex-start', center: 'center', right: 'flex-end' } as const;

export const DEFAULT_GOAL_COLOR = '#9ca3af';

/** These cards show no figure, so no colour rule applies to them. */
const DESCRIPTIVE_KEYS = new Set([
  'cli_segmento',
  'cli_canal',
  'ven_top_zona',
  'cli_datos_ubicacion',
]);

/** Shows a name, with that seller's quota for its goal. */
const BEST_SELLER_KEY = 'ven_top_vendedor';

/** A series is no single figure, and may be megabytes long. */
function readFigure(value: unknown): number {
  if (isSeries(value)) return 0;
  // Texts go through the money reader, where a point separates thousands: the text "12.5" is 125,
  // while the number 12.5 stays as it is.
  return toFiniteNumber(typeof value === 'string' ? parseMoneyText(value) : value);
}

/**
 * A stored "2" gives 2 and 7 is cut to 3. An unset value becomes NaN, which fails both comparisons
 * and gives 1.
 */
function readColumns(stored: unknown): CardView['gridCols'] {
  const columns = Number(stored);
  if (columns >= 3) return 3;
  return columns >= 2 ? 2 : 1;
}

/**
 * satisfies checks the fields against CardView but keeps them required in the result, so spreading
 * it in buildCardView still completes the view.
 */
function readLook({ kpi, isEditing }: KpiCardBodyProps) {
  const align = readTextAlign(kpi.textAlign);
  const size = VALUE_SIZES.get(kpi.valueFontSize);
  return {
    align,
    boxAlign: BOX_ALIGNS[align],
    gridCols: readColumns(kpi.internalGridCols),
    scale: DRAWING_SCALES.get(kpi.chartSize) ?? 1,
    valueFontSize: size?.fontSize ?? '1.8rem',
    cardTextColor: kpi.cardTextColor || '#111827',
    targetTextColor: kpi.targetTextColor || DEFAULT_GOAL_COLOR,
    contentStyle: { pointerEvents: isEditing ? 'none' : undefined, zoom: size?.zoom },
  } satisfies Partial<CardView>;
}

/** Per cent of the goal, and the metric's own colour when it has one. */
function goalProgress({ kpi, val, target, isPct }: KpiCardBodyProps, numericValue: number) {
  // The metrics where less is better bypass the money reader, which would take the text "2.5" for
  // 25.
  const value = isLowerBetter(kpi.fieldKey) ? toFiniteNumber(val) : numericValue;
  // A percentage without a goal is its own progress; with a goal it is measured against it, so 40
  // of 50 is 80. Perfect delivery ignores the goal: 75 against 50 stays 75.
  const isOwnPercent = kpi.fieldKey === PERFECT_DELIVERY_KEY || (isPct && !(target > 0));
  return {
    percent: isOwnPercent ? numericValue : percentOf(value, target),
    color: metricColor(kpi.fieldKey, value, target),
  };
}

/** As it stands on `today`, YYYY-MM-DD. `instanceId` may hold any characters. */
export function buildCardView(
  props: KpiCardBodyProps,
  today: string,
  instanceId: string,
): CardView {
  const { kpi, val, target, isMoney = false, isPct = false } = props;
  const numericValue = readFigure(val);
  // When cycleDays is set it replaces the goal's percentage and colour, turns the value into days
  // left and switches hasGoal off.
  const cycleDays = isCommercialCycleKpi(kpi)
    ? cycleDayProgress(kpi, val, target, today, props.cycleConfig)
    : null;
  const { percent, color } = cycleDays
    ? { percent: cycleDays.percentConsumed, color: cycleDays.color }
    : goalProgress(props, numericValue);
  // percent may pass 100 but the bar may not. Percentage ranges are judged by the limited number,
  // so 134% counts as 100 there.
  const barPercent = toBarPercent(percent);
  const colorOfRange = DESCRIPTIVE_KEYS.has(kpi.fieldKey)
    ? null
    : rangeColor(kpi, { barPercent, value: numericValue });

  const moneyType = isMoney ? 'CURRENCY' : undefined;
  // The best seller's goal is a quota in pesos even though the card's value is a name, so the goal
  // has a format of its own.
  const goalType = kpi.fieldKey === BEST_SELLER_KEY ? 'CURRENCY' : moneyType;
  const valueType = moneyType ?? (isPct ? 'PERCENTAGE' : undefined);
  // A text is shown as it came; only other values are formatted, so 12.345 as a percentage reads
  // "12.3%".
  const ownText = typeof val === 'string' ? val : formatFigure(numericValue, valueType);
  // The accent is the range's colour if one is reached, else the metric's or cycle's, else the
  // theme's. themeColor stays apart from these verdicts and may also come from the card's icon
  // colour.
  return {
    today,
    kpi,
    val,
    target,
    numericValue,
    challengeValue: readFigure(props.challengeVal),
    challengeTarget: toFiniteNumber(props.challengeTarget),
    challengeDailyTarget: toFiniteNumber(props.challengeDailyTarget),
    commercialChallengeGoal: props.commercialChallengeGoal ?? null,
    companyWord: props.isPartOfCompany ? 'Empresa · ' : '',
    cycleDays,
    isMoney,
    isPct,
    isClientContext: Boolean(props.isClientContext),
    isChartsAnalysisView: Boolean(props.isChartsAnalysisView),
    hasGoal: target > 0 && !cycleDays,
    valueText: cycleDays ? `${cycleDays.daysLeft} Dias` : ownText,
    targetText: formatFigure(target, goalType),
    themeColor: props.themeColor || kpi.cardIconColor || DEFAULT_CARD_COLOR,
    accentColor: colorOfRange ?? color ?? (props.themeColor || DEFAULT_CARD_COLOR),
    rangeColorActive: colorOfRange !== null,
    percent,
    barPercent,
    ...readLook(props),
    subMetricsList: props.subMetricsList ?? [],
    zonasDistribucion: props.zonasDistribucion ?? [],
    instanceId: instanceId.replace(/[^\w-]/g, ''),
  };
}
