import { isDateInRange, toISODateString } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { RegistroAuditoria } from '@/core/records/auditRecord';
import { firstFilledText } from '@/core/text/trimmedText';
import {
  type AspectScores,
  addAspectScores,
  averageScore,
  inChecklistOrder,
  scoreBand,
  scoreExtremes,
  scoreTrend,
  toOneDecimal,
  topMovements,
} from '@/kpi/engine/metrics/audits/auditScores';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { dayLabel } from '@/kpi/engine/metrics/monthNames';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import {
  type ChartSeriesText,
  EMPTY_SERIES,
  seriesLine,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { forEachSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { statusCode } from '@/kpi/engine/metrics/statusCode';

interface AuditDay {
  /** YYYY-MM-DD. */
  day: string;
  totals: number[];
  clients: Set<string>;
  aspects: Map<string, AspectScores>;
}

/** The point-of-sale audits of a period: by day, oldest first, and by aspect over all days. */
const gatherAudits = rememberSliced(function* (
  audits: readonly RegistroAuditoria[],
  start: string,
  end: string,
) {
  const byDay = new Map<string, AuditDay>();
  const aspects = new Map<string, AspectScores>();
  yield* forEachSliced(audits, (audit) => {
    const day = toISODateString(audit.fecha || audit.createdAt);
    if (statusCode(audit.tipo) !== 'PDV' || !isDateInRange(day, start, end)) return;
    const ofDay: AuditDay = byDay.get(day) ?? {
      day,
      totals: [],
      clients: new Set(),
      aspects: new Map(),
    };
    byDay.set(day, ofDay);
    ofDay.totals.push(toFiniteNumber(audit.puntajeTotal));
    const client = firstFilledText(audit.clienteNombre, audit.clienteId);
    if (client) ofDay.clients.add(client);
    addAspectScores(ofDay.aspects, audit);
    addAspectScores(aspects, audit);
  });
  const days = [...byDay.values()].sort((a, b) => (a.day < b.day ? -1 : 1));
  return { days, aspects: inChecklistOrder(aspects) };
});

const dayAverage = ({ totals }: AuditDay) =>
  toOneDecimal(totals.reduce((sum, total) => sum + total, 0) / totals.length);

const shownScore = (aspect: AspectScores) => toOneDecimal(averageScore(aspect));

function pdvDailySeriesLine(audits: AuditDay, previous: AuditDay | undefined): string {
  const { day, totals } = audits;
  const promedio = dayAverage(audits);
  const trend = scoreTrend(promedio, previous && dayAverage(previous));
  const aspectos = inChecklistOrder(audits.aspects).map((aspect) => {
    const { id, label, fullLabel, peso, order, count } = aspect;
    const before = previous?.aspects.get(id);
    const puntaje = shownScore(aspect);
    return {
      id,
      label,
      fullLabel,
      peso,
      puntaje,
      auditorias: count,
      estado: scoreBand(averageScore(aspect)),
      order,
      ...scoreTrend(puntaje, before && shownScore(before)),
    };
  });
  const { best, worst } = scoreExtremes(aspectos, ({ peso }) => peso);
  return seriesLine(dayLabel(day), promedio, [
    {
      fecha: day,
      auditorias: totals.length,
      promedio,
      minimo: toOneDecimal(Math.min(100, ...totals)),
      maximo: toOneDecimal(Math.max(0, ...totals)),
      clientesVisitados: [...audits.clients],
      tendencia: trend.tendencia,
      deltaPromedio: trend.delta,
      mejorAspecto: best,
      aspectoCritico: worst,
      ...topMovements(aspectos),
      aspectos,
      seriesByDate: [{ date: day, amount: promedio, samples: totals.length }],
    },
  ]);
}

function pdvAspectSeriesLine(aspect: AspectScores, days: readonly AuditDay[]): string {
  const milestones = days.flatMap(({ day, aspects }) => {
    const ofDay = aspects.get(aspect.id);
    if (!ofDay) return [];
    return {
      fecha: day,
      label: dayLabel(day),
      puntaje: shownScore(ofDay),
      auditorias: ofDay.count,
    };
  });
  const hitos = milestones.map((milestone, position) => ({
    ...milestone,
    ...scoreTrend(milestone.puntaje, milestones[position - 1]?.puntaje),
  }));
  const promedio = shownScore(aspect);
  const trend = hitos.at(-1) ?? scoreTrend(promedio, undefined);
  const { best, worst } = scoreExtremes(milestones, ({ auditorias }) => auditorias);
  return seriesLine(aspect.label, promedio, [
    {
      id: aspect.id,
      pregunta: aspect.fullLabel,
      auditorias: aspect.count,
      peso: aspect.peso,
      promedio,
      tendencia: trend.tendencia,
      deltaPromedio: trend.delta,
      mejorHito: best,
      hitoCritico: worst,
      ...topMovements(hitos),
      hitos,
      seriesByDate: milestones.map(({ fecha, puntaje, auditorias }) => ({
        date: fecha,
        amount: puntaje,
        samples: auditorias,
      })),
      seriesAggregation: 'average',
    },
  ]);
}

/** Point-of-sale scores by day or by aspect of the checklist; undefined hands the key on. */
export function* computePdvAuditSeries(
  metricKey: string,
  { auditorias, startDate = '', endDate = '' }: KpiContext,
): Sliced<ChartSeriesText | undefined> {
  const isByDay = metricKey === 'chart_pdv_presencia';
  if (!isByDay && metricKey !== 'chart_pdv_aspectos') return undefined;
  const { days, aspects } = yield* gatherAudits(compactRecords(auditorias), startDate, endDate);
  if (!days.length) return EMPTY_SERIES;
  const lines: string[] = [];
  if (isByDay) {
    for (const [position, day] of days.entries()) {
      lines.push(pdvDailySeriesLine(day, days[position - 1]));
      yield;
    }
  } else {
    for (const aspect of aspects) {
      lines.push(pdvAspectSeriesLine(aspect, days));
      yield;
    }
  }
  return lines.join('\n');
}
