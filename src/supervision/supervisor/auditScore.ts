import type { PreguntaChecklist } from '@/core/records/auditRecord';

export const ratingOf = ({ valor }: PreguntaChecklist): number =>
  typeof valor === 'number' ? valor : 0;

/** Whole number from 0 to 100; an open question earns nothing. */
export function computeAuditScore(checklist: readonly PreguntaChecklist[]): number {
  let earned = 0;
  let possible = 0;
  for (const item of checklist) {
    possible += item.peso;
    if (item.tipo === 'RATING_1_5') earned += (item.peso * ratingOf(item)) / 5;
    else if (item.valor === true) earned += item.peso;
  }
  return possible > 0 ? Math.round((earned * 100) / possible) : 0;
}

export const isChecklistComplete = (checklist: readonly PreguntaChecklist[]): boolean =>
  checklist.every((item) =>
    item.tipo === 'BOOLEAN' ? typeof item.valor === 'boolean' : ratingOf(item) >= 1,
  );

/** As the supervisor sees it; the office's log has limits of its own. */
export function auditScoreColor(score: number): string {
  if (score >= 80) return '#16a34a';
  return score >= 60 ? '#d97706' : '#dc2626';
}
