import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PreguntaChecklist, RegistroAuditoria } from '@/core/records/auditRecord';

// Scores run from 0 to 100. The Spanish field names are those that the chart's detail panel reads.

const TOP_RATING = 5;
const LABEL_LENGTH = 34;
/** Points by which a score has to move to count as rising or falling. */
const TREND_STEP = 3;

/** Halves go up, also those that the machine holds a hair below the half. */
export const toOneDecimal = (value: number): number => Math.round(value * 10 + 1e-9) / 10;

/** Undefined for an item that wasn't answered. */
function auditItemScore({ tipo, valor }: PreguntaChecklist): number | undefined {
  if (tipo === 'BOOLEAN') return typeof valor === 'boolean' ? Number(valor) * 100 : undefined;
  const rating = toFiniteNumber(valor);
  return rating > 0 ? Math.min(100, (rating * 100) / TOP_RATING) : undefined;
}

export function scoreBand(score: number) {
  if (score >= 85) return 'FUERTE';
  if (score >= 70) return 'ESTABLE';
  return score >= 50 ? 'ALERTA' : 'CRITICO';
}

export interface ScoreTrend {
  puntajeAnterior: number | null;
  delta: number;
  tendencia: 'CRECE' | 'CAE' | 'SE_MANTIENE';
}

export function scoreTrend(score: number, previous: number | undefined): ScoreTrend {
  const delta = previous === undefined ? 0 : toOneDecimal(score - previous);
  const direction = delta > 0 ? 'CRECE' : 'CAE';
  return {
    puntajeAnterior: previous ?? null,
    delta,
    tendencia: Math.abs(delta) >= TREND_STEP ? direction : 'SE_MANTIENE',
  };
}

const firstBy = <T>(entries: readonly T[], compare: (a: T, b: T) => number): T | null =>
  entries.toSorted(compare)[0] ?? null;

/** The highest and the lowest score; ties go to the greater weight, then to the earlier entry. */
export function scoreExtremes<T extends { puntaje: number }>(
  entries: readonly T[],
  weightOf: (entry: T) => number,
) {
  return {
    best: firstBy(entries, (a, b) => b.puntaje - a.puntaje || weightOf(b) - weightOf(a)),
    worst: firstBy(entries, (a, b) => a.puntaje - b.puntaje || weightOf(b) - weightOf(a)),
  };
}

/** The greatest rise and the greatest fall. */
export function topMovements<T extends { puntaje: number; delta: number }>(entries: readonly T[]) {
  const rises = entries.filter(({ delta }) => delta > 0);
  const falls = entries.filter(({ delta }) => delta < 0);
  return {
    topPositivo: firstBy(rises, (a, b) => b.delta - a.delta || b.puntaje - a.puntaje),
    topNegativo: firstBy(falls, (a, b) => a.delta - b.delta || a.puntaje - b.puntaje),
  };
}

/** A question of the checklist with the scores that it got. */
export interface AspectScores {
  id: string;
  label: string;
  fullLabel: string;
  peso: number;
  /** Position in the checklist in which it was first met. */
  order: number;
  sum: number;
  count: number;
}

function newAspect(id: string, item: PreguntaChecklist, order: number): AspectScores {
  const fullLabel = String(item.pregunta || id)
    .trim()
    .replace(/^¿|\?$/g, '')
    .trim();
  const label =
    fullLabel.length > LABEL_LENGTH ? `${fullLabel.slice(0, LABEL_LENGTH).trim()}…` : fullLabel;
  return { id, label, fullLabel, peso: toFiniteNumber(item.peso), order, sum: 0, count: 0 };
}

/** Adds the audit's answered items to `aspects`, which is keyed by their ids. */
export function addAspectScores(
  aspects: Map<string, AspectScores>,
  { checklist }: RegistroAuditoria,
): void {
  if (!Array.isArray(checklist)) return;
  for (const [position, item] of checklist.entries()) {
    const score = item ? auditItemScore(item) : undefined;
    if (score === undefined) continue;
    const id = String(item.id || item.pregunta || `pdv_${position}`);
    const aspect = aspects.get(id) ?? newAspect(id, item, position);
    aspects.set(id, aspect);
    aspect.sum += score;
    aspect.count += 1;
  }
}

export const inChecklistOrder = (aspects: ReadonlyMap<string, AspectScores>): AspectScores[] =>
  [...aspects.values()].sort((a, b) => a.order - b.order);

export const averageScore = ({ sum, count }: AspectScores): number => sum / count;
