/*
 * Computes what the detail panel of a score chart shows, from one point's stored detail and the
 * period. Aspects and milestones are read first, with numbers made finite and missing trends
 * filled in. The best, worst and most changed entries are then picked from those lists, and stored
 * picks or totals step in where the lists give none. The last functions turn a trend word and a
 * change into text and colour.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { firstFilledText } from '@/core/text/trimmedText';
import type { ChartPeriod } from '@/kpi/engine/chart/chartPeriod';
import type {
  ChartPointDetail,
  PdvAspect,
  PdvMilestone,
  TrendWord,
} from '@/kpi/engine/chart/chartPoint';
import { storedRecords } from '@/kpi/engine/chart/storedRecords';

/** The series with a point for each audited day. */
export const SCORES_BY_DAY = 'chart_pdv_presencia';
/** The series with a point for each criterion. */
export const SCORES_BY_CRITERION = 'chart_pdv_aspectos';

/** What the detail panel of a point-of-sale score chart shows. */
export interface ScoreDetails {
  pdvAspects: PdvAspect[];
  /** Those inside the period. */
  pdvMilestones: PdvMilestone[];
  /**
   * Sum over the milestones in the period; the stored count when there are none.
   */
  pdvAuditCount: number;
  pdvTrend: { tendencia: TrendWord; deltaPromedio: number };
  bestMilestone?: PdvMilestone;
  criticalMilestone?: PdvMilestone;
  topRise?: PdvAspect | PdvMilestone;
  topDrop?: PdvAspect | PdvMilestone;
  visitedClientsCount: number;
}

/**
 * A change of exactly 3 points either way already counts as a rise or a fall; 2.9 is steady.
 */
function trendOf(delta: number): TrendWord {
  if (delta >= 3) return 'CRECE';
  return delta <= -3 ? 'CAE' : 'SE_MANTIENE';
}

/** Scores have one decimal; without rounding, 64.1 - 61.1 would fall short of a rise. */
const changeBetween = (before: number, after: number) => Number((after - before).toFixed(1));

/**
 * The map makes new objects in a new array, so the sort leaves the stored list in its order.
 */
const readAspects = (detail: ChartPointDetail): PdvAspect[] =>
  storedRecords(detail.aspectos)
    .map((aspect) => ({
      ...aspect,
      order: toFiniteNumber(aspect.order),
      puntaje: toFiniteNumber(aspect.puntaje),
      peso: toFiniteNumber(aspect.peso),
      auditorias: toFiniteNumber(aspect.auditorias),
      delta: toFiniteNumber(aspect.delta),
      tendencia: aspect.tendencia || 'SE_MANTIENE',
    }))
    .sort((a, b) => a.order - b.order);

function readMilestones(detail: ChartPointDetail, period: ChartPeriod): PdvMilestone[] {
  const kept: PdvMilestone[] = [];
  for (const milestone of storedRecords(detail.hitos)) {
    const date = firstFilledText(milestone.fecha, milestone.date);
    // A milestone without a date can't be tested against the period and is kept.
    if (date && !period.isDateInPeriod(date)) continue;
    const puntaje = toFiniteNumber(milestone.puntaje ?? milestone.promedio);
    // Compares with the last kept milestone, so one outside the period doesn't count. The first
    // compares with itself and gets 0; scores 60 and 64.5 give 4.5.
    const change = changeBetween(kept.at(-1)?.puntaje ?? puntaje, puntaje);
    // A stored delta goes before the computed one, and a stored trend word before the one derived
    // from it.
    const delta = toFiniteNumber(milestone.delta ?? change, change);
    kept.push({
      ...milestone,
      puntaje,
      delta,
      tendencia: milestone.tendencia || trendOf(delta),
      auditorias: toFiniteNumber(milestone.auditorias),
    });
  }
  return kept;
}

/**
 * Uses the last two milestones in stored order. With one or none, the change is 0 and the trend
 * steady.
 */
function lastTrend(milestones: readonly PdvMilestone[]): ScoreDetails['pdvTrend'] {
  const last = milestones.at(-1)?.puntaje ?? 0;
  const deltaPromedio = changeBetween(milestones.at(-2)?.puntaje ?? last, last);
  return { tendencia: trendOf(deltaPromedio), deltaPromedio };
}

/**
 * Factors that turn one comparison both ways: times -1, the lowest score or the deepest fall sorts
 * first.
 */
const [UP, DOWN] = [1, -1];

export function computeScoreDetails(
  selected: ChartPointDetail | undefined,
  kpiField: string | undefined,
  period: ChartPeriod,
): ScoreDetails {
  const detail = selected ?? {};
  const aspects = readAspects(detail);
  const milestones = readMilestones(detail, period);

  // toSorted works on a copy, because lastTrend and the returned list need the milestones in their
  // own order. Equal scores go to the one with more audits; an empty list gives undefined, and the
  // stored pick is used below.
  const furthestScore = (way: number) =>
    milestones.toSorted((a, b) => way * (b.puntaje - a.puntaje) || b.auditorias - a.auditorias)[0];

  function furthestChange(way: number, ownPick: PdvAspect | PdvMilestone | null | undefined) {
    // Milestones are searched only when there are no aspects.
    const items: (PdvAspect | PdvMilestone)[] = aspects.length ? aspects : milestones;
    // Changes of 0 or of the other direction are dropped: from -2, 5 and -7, UP finds 5 and DOWN
    // finds -7. The filter returns a new array, so sorting it is harmless to the source.
    const [furthest] = items
      .filter(({ delta }) => way * delta > 0)
      .sort((a, b) => way * (b.delta - a.delta));
    // With aspects present, no match means there is no rise or fall to show, and the stored pick
    // is not used.
    return aspects.length ? furthest : (furthest ?? ownPick ?? undefined);
  }

  return {
    pdvAspects: aspects,
    pdvMilestones: milestones,
    pdvAuditCount: milestones.length
      ? milestones.reduce((sum, { auditorias }) => sum + auditorias, 0)
      : toFiniteNumber(detail.auditorias),
    pdvTrend:
      kpiField === SCORES_BY_CRITERION && milestones.length
        ? lastTrend(milestones)
        : {
            tendencia: detail.tendencia || 'SE_MANTIENE',
            deltaPromedio: toFiniteNumber(detail.deltaPromedio),
          },
    bestMilestone: furthestScore(UP) ?? detail.mejorHito ?? undefined,
    criticalMilestone: furthestScore(DOWN) ?? detail.hitoCritico ?? undefined,
    topRise: furthestChange(UP, detail.topPositivo),
    topDrop: furthestChange(DOWN, detail.topNegativo),
    visitedClientsCount: Array.isArray(detail.clientesVisitados)
      ? detail.clientesVisitados.length
      : toFiniteNumber(detail.clientes),
  };
}

/**
 * Stands for every word that TRENDS doesn't hold, in both text and colour.
 */
const STEADY = { words: 'Se mantiene', color: '#64748b' };
const TRENDS = new Map([
  ['CRECE', { words: 'Crece', color: '#10b981' }],
  ['CAE', { words: 'Cae', color: '#ef4444' }],
]);

/** "Crece · +4.3 pts". */
export function trendText(word: string, delta: unknown): string {
  // Changes under 0.1 would round to almost nothing, so 0.04 is put in words. The plus sign is
  // added by hand, while toFixed brings its own minus: -2.5 gives "-2.5 pts".
  const points = toFiniteNumber(delta);
  const change =
    Math.abs(points) >= 0.1
      ? `${points > 0 ? '+' : ''}${points.toFixed(1)} pts`
      : 'Sin cambio relevante';
  return `${(TRENDS.get(word) ?? STEADY).words} · ${change}`;
}

export const trendColor = (word: string): string => (TRENDS.get(word) ?? STEADY).color;
