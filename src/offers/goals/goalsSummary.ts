import { type GoalAmount, isGeneralGoal } from '@/offers/goals/generalGoals';
import type { Oferta } from '@/offers/record/oferta';

/** The general goals of all plans, also of those switched off. */
export interface GoalsSummary {
  count: number;
  /** Pesos and units added together. */
  total: number;
  /** One a goal: plan name, value and unit. */
  lines: string[];
}

/** Null for what is no number, such as the record of an older goal. */
function readGoal(meta: GoalAmount): number | null {
  const value = Number.parseFloat(String(meta || 0));
  return Number.isFinite(value) ? value : null;
}

export function summarizeGoals(ofertas: readonly Oferta[]): GoalsSummary {
  const lines: string[] = [];
  let total = 0;
  for (const { nombre, retosAsignados = [] } of ofertas) {
    for (const { meta, tipoMeta } of retosAsignados.filter(isGeneralGoal)) {
      const value = readGoal(meta);
      total += value ?? 0;
      lines.push(
        `${(nombre ?? '').toUpperCase().slice(0, 15)}: ${value ?? '—'} ${tipoMeta === 'VALOR' ? '$' : 'Unds'}`,
      );
    }
  }
  return { count: lines.length, total, lines };
}
