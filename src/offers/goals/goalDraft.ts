import { toFiniteNumber } from '@/core/formatting/numbers';
import type { RetoAsignado } from '@/offers/goals/generalGoals';
import type { Oferta } from '@/offers/record/oferta';

/** A new general goal as typed. */
export interface GoalDraft {
  kind: RetoAsignado['tipoMeta'];
  clients: string;
  goal: string;
  days: string;
  quota: string;
}

export type GoalNumberField = Exclude<keyof GoalDraft, 'kind'>;

const USUAL_DAYS = 24;

/** Goal, days and daily quota follow each other: the quota to the nearest whole number, the goal upwards. */
export function typeIntoGoal(draft: GoalDraft, field: GoalNumberField, text: string): GoalDraft {
  const typed = { ...draft, [field]: text };
  const goal = toFiniteNumber(typed.goal);
  const days = toFiniteNumber(typed.days);
  const quota = toFiniteNumber(typed.quota);
  const spread = goal > 0 && days > 0 ? String(Math.round(goal / days)) : '';

  if (field === 'goal' || (field === 'days' && spread)) return { ...typed, quota: spread };
  if (field === 'quota' && quota > 0 && days > 0) {
    // 2.2 × 25 is 55, though the product comes out a trace above it.
    return { ...typed, goal: String(Math.ceil(Number((quota * days).toFixed(6)))) };
  }
  return typed;
}

/** An older plan brings a quantity of its own as the goal. */
export function firstGoalDraft({ cantidad, meta }: Oferta): GoalDraft {
  const goal = [cantidad, meta].find((amount) => toFiniteNumber(amount) > 0);
  const empty: GoalDraft = {
    kind: 'UNIDADES',
    clients: '',
    goal: '',
    days: String(USUAL_DAYS),
    quota: '',
  };
  return typeIntoGoal(empty, 'goal', String(goal ?? ''));
}

export function buildGeneralGoal({ kind, clients, goal, days, quota }: GoalDraft): RetoAsignado {
  return {
    id: `reto_gen_${Date.now()}_${Math.floor(Math.random() * 1000)}`,
    usuarioId: 'GENERAL',
    usuarioNombre: 'RETO GENERAL',
    meta: toFiniteNumber(goal),
    metaDiariaSugerida: toFiniteNumber(quota),
    tipoMeta: kind,
    diasDuracion: days ? toFiniteNumber(days) : USUAL_DAYS,
    impactoClientes: clients ? toFiniteNumber(clients) : null,
    progreso: 0,
    activo: true,
    esGeneral: true,
  };
}
