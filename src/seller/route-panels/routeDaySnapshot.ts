import { toFiniteNumber } from '@/core/formatting/numbers';
import type { KpiRutaDiaria } from '@/routes/services/routeRecords';

/** The channels in the order shown: the field of their count, their filter key and their name. */
export const ROUTE_CHANNELS = [
  { field: 'especializados', key: 'ESPECIALIZADO', label: 'Especializado' },
  { field: 'intermedios', key: 'INTERMEDIO', label: 'Intermedio' },
  { field: 'distribucion', key: 'DISTRIBUCION', label: 'Distribución' },
  { field: 'recuperar', key: 'RECUPERAR', label: 'Recuperar' },
  { field: 'potencial', key: 'POTENCIAL', label: 'Potencial' },
  { field: 'inactivos', key: 'INACTIVO', label: 'Inactivo' },
] as const;

/** The figures of one day that the header was given; a missing one counts as 0. */
export interface RouteDayFigures
  extends Partial<Record<(typeof ROUTE_CHANNELS)[number]['field'], number>> {
  /** Whose day it is; without it nothing is stored. */
  uid?: string;
  /** `YYYY-MM-DD`. */
  selectedDate?: string;
  routeName?: string;
  totalVisitas?: number;
  visitasRealizadas?: number;
  visitasPendientes?: number;
  /** Percent. */
  porcentajeProgreso?: number;
  clientesCompraron?: number;
  /** Pesos, like the goal and what is missing. */
  totalVendido?: number;
  metaDinero?: number;
  faltaDinero?: number;
  /** The goal may still arrive. */
  goalPending?: boolean;
}

const count = (value: unknown) => Math.max(0, toFiniteNumber(value));
const share = (part: number, whole: number) => Math.min(100, Math.round((part / whole) * 100));

/**
 * What to merge into the user's day record; visits and buyers never go down. Null while the day has neither record, stop
 * nor sale: to have opened the application is no day's work.
 */
export function mergeRouteDaySnapshot(
  given: RouteDayFigures,
  stored: Partial<KpiRutaDiaria> | undefined,
  nowIso: string,
): Partial<KpiRutaDiaria> | null {
  if (!stored && !given.totalVisitas && !given.totalVendido) return null;
  const largest = (field: 'visitasRealizadas' | 'clientesCompraron') =>
    Math.max(count(given[field]), count(stored?.[field]));
  const storedFirst = (field: 'visitasPendientes' | 'porcentajeProgreso') =>
    count(stored?.[field]) || count(given[field]);

  // A screen that has not loaded the route yet keeps the stored plan.
  const total = count(given.totalVisitas) || count(stored?.totalVisitas);
  const channels = ROUTE_CHANNELS.some(({ field }) => count(given[field]) > 0) ? given : stored;
  const visited = largest('visitasRealizadas');
  const buyers = largest('clientesCompraron');
  return {
    uid: given.uid,
    fecha: given.selectedDate,
    totalVisitas: total,
    visitasRealizadas: visited,
    visitasPendientes: total > 0 ? count(total - visited) : storedFirst('visitasPendientes'),
    porcentajeProgreso: total > 0 ? share(visited, total) : storedFirst('porcentajeProgreso'),
    clientesCompraron: buyers,
    efectividad: visited > 0 ? share(buyers, visited) : 0,
    totalVendido: toFiniteNumber(given.totalVendido),
    ...(!given.goalPending && {
      metaDinero: toFiniteNumber(given.metaDinero),
      faltaDinero: toFiniteNumber(given.faltaDinero),
    }),
    routeName: given.routeName || stored?.routeName || '',
    ...Object.fromEntries(ROUTE_CHANNELS.map(({ field }) => [field, count(channels?.[field])])),
    lastUpdate: nowIso,
  };
}
