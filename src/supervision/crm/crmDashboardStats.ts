/*
 * Computes the CRM dashboard's figures in memory from opportunities, activities and quotes that
 * the caller has already loaded. One pass over the opportunities fills the stage counts and money
 * sums; the activities are then split at today's local midnight into pending and overdue. The
 * current time is a parameter, so the same input gives the same figures.
 */
import type {
  CrmActividad,
  CrmCotizacion,
  CrmOportunidad,
  OpportunityStage,
} from '@/core/records/crmRecords';
import { readTimestampMillis } from '@/core/time/timestamps';
import { isActivityPending } from '@/supervision/crm/visitStates';

/** Money in pesos. */
export interface CrmDashboardStats {
  /** Open opportunities, each weighted by its probability. */
  valorPipeline: number;
  oportunidadesAbiertas: number;
  valorGanado: number;
  /** Percent. */
  tasaConversion: number;
  /**
   * Dated today or later. Overdue ones are counted apart, and those without a date in neither
   * figure.
   */
  actividadesPendientes: number;
  /** The pending ones from today to Sunday. */
  actividadesEstaSemana: number;
  actividadesVencidas: number;
  cotizacionesEnviadas: number;
  valorCotizaciones: number;
  /**
   * A won opportunity still standing in another stage counts in that stage and in GANADO, so the
   * sum can exceed the number of records.
   */
  porEtapa: Record<OpportunityStage, number>;
}

/**
 * The Date constructor carries days past the month's end into the next month, and stays at local
 * midnight across clock changes.
 */
const midnight = (now: Date, daysAhead = 0) =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate() + daysAhead).getTime();

/**
 * 0 stands for a missing date, which would otherwise come before every limit.
 */
const isBefore = (millis: number, limit: number) => millis !== 0 && millis < limit;

/** Still to be done, and dated before today. One without a date is never overdue. */
export function isActivityOverdue(activity: CrmActividad, now: Date): boolean {
  return (
    isActivityPending(activity) && isBefore(readTimestampMillis(activity.fecha), midnight(now))
  );
}

export function computeCrmDashboardStats(
  opportunities: CrmOportunidad[],
  activities: CrmActividad[],
  quotes: CrmCotizacion[],
  now: Date,
): CrmDashboardStats {
  const porEtapa = {
    LEAD: 0,
    CONTACTADO: 0,
    CALIFICADO: 0,
    PROPUESTA: 0,
    NEGOCIACION: 0,
    GANADO: 0,
    PERDIDO: 0,
  };
  let valorPipeline = 0;
  let oportunidadesAbiertas = 0;
  let valorGanado = 0;
  for (const { etapa, status, valor, probabilidad } of opportunities) {
    // GANADO is left to the status below, or a won record in that stage would count twice. The
    // own-key check keeps out a stored stage such as "constructor", which a plain lookup would
    // find on the prototype.
    if (etapa !== 'GANADO' && Object.hasOwn(porEtapa, etapa)) porEtapa[etapa] += 1;
    if (status === 'GANADA') {
      porEtapa.GANADO += 1;
      valorGanado += valor;
    } else if (status === 'ABIERTA') {
      oportunidadesAbiertas += 1;
      // A value of 1,000,000 at 60 percent adds 600,000.
      valorPipeline += (valor * probabilidad) / 100;
    }
  }

  const today = midnight(now);
  // Shifts the week to start on Monday: Wednesday is day 3, (3 + 6) % 7 = 2, so Monday is 5 days
  // ahead. On Sunday it is 1 day, on Monday 7.
  const nextMonday = midnight(now, 7 - ((now.getDay() + 6) % 7));
  const undone = activities
    .filter(isActivityPending)
    .map(({ fecha }) => readTimestampMillis(fecha));
  const pending = undone.filter((millis) => millis >= today);
  const sent = quotes.filter(({ status }) => status === 'ENVIADA');

  return {
    valorPipeline,
    oportunidadesAbiertas,
    valorGanado,
    tasaConversion: opportunities.length ? (porEtapa.GANADO / opportunities.length) * 100 : 0,
    actividadesPendientes: pending.length,
    actividadesEstaSemana: pending.filter((millis) => millis < nextMonday).length,
    actividadesVencidas: undone.filter((millis) => isBefore(millis, today)).length,
    cotizacionesEnviadas: sent.length,
    valorCotizaciones: sent.reduce((sum, { total }) => sum + total, 0),
    porEtapa,
  };
}
