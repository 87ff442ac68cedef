/*
 * Turns a preset into a range of days, selects the delivered manifests within it and sums their
 * collections against merchandise cost. The totals cover whatever manifests they are given, so the
 * selection has to come first. Days are handled as YYYY-MM-DD texts, which sort in calendar order.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { monthAround } from '@/core/calendar/periods';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampDate } from '@/core/time/timestamps';
import { sumCollections } from '@/finance/profitability/profitSums';
import type { DayRange } from '@/finance/profitability/summaryPeriod';
import { percentOf, sumOf } from '@/finance/shared/pesos';

export type CashFlowPreset = 'hoy' | 'mes_actual' | 'mes_anterior' | 'ano_actual' | 'ano_pasado';

export interface CashFlowTotals {
  /** Pesos collected. */
  ingresosReales: number;
  /** Pesos. */
  costoMercancia: number;
  /** Pesos. */
  utilidadBruta: number;
  /** Orders carried. */
  entregasEfectivas: number;
  /**
   * A share of the money collected, not of the cost.
   */
  porcentajeUtilidad: number;
}

/**
 * In upper case, because a state is trimmed and upper-cased before it is looked up here.
 */
export const DELIVERED_STATES: readonly string[] = [
  'FINALIZADO',
  'ENTREGADO',
  'COMPLETADO',
  'PAGADO',
];

/**
 * Both ends belong to the range. A year runs to 31 December even when that lies ahead: a `today`
 * in 2025 gives 2025-12-31 for 'ano_actual' and 2024-12-31 for 'ano_pasado'.
 */
export function getCashFlowRange(preset: CashFlowPreset, today: string): DayRange {
  if (preset === 'hoy') return { start: today, end: today };
  if (preset === 'mes_actual') return monthAround(today);
  if (preset === 'mes_anterior') return monthAround(today, -1);
  const year = Number(today.slice(0, 4)) - (preset === 'ano_pasado' ? 1 : 0);
  return { start: `${year}-01-01`, end: `${year}-12-31` };
}

/** YYYY-MM-DD */
function manifestDay(fecha: unknown): string {
  // A text keeps its first ten characters, which drops a time of day; other values are read as
  // timestamps and turned into the local day.
  if (typeof fecha === 'string') return fecha.slice(0, 10);
  const moment = readTimestampDate(fecha);
  return moment ? todayLocalISODate(moment) : '';
}

/** One that can't be read stands before all others. */
function numberOf({ numeroManifiesto }: ManifiestoEntrega): number {
  // The hyphen of "MF-42" is no minus sign.
  const number = Number(
    toTrimmedText(numeroManifiesto)
      .replace(/^\p{L}+-/u, '')
      .replace(/[^\d.-]/g, ''),
  );
  // "MF-12-3" leaves "12-3", which is no number and so goes to the top. The largest finite number
  // is used because Infinity minus Infinity is NaN, which would spoil the sort; two such manifests
  // give 0 and are ordered by id.
  return Number.isNaN(number) ? Number.MAX_VALUE : number;
}

/** The highest number first. */
export function deliveredManifests(
  manifests: readonly ManifiestoEntrega[],
  { start, end }: DayRange,
): ManifiestoEntrega[] {
  // The number is parsed once per manifest, ahead of the sort. Equal numbers fall back to the id,
  // highest first, which keeps the order steady between renders. The filter makes a new array, so
  // the caller's list isn't reordered.
  return manifests
    .filter(({ fecha, estado }) => {
      const day = manifestDay(fecha);
      return (
        day >= start && day <= end && DELIVERED_STATES.includes(toTrimmedText(estado).toUpperCase())
      );
    })
    .map((manifest) => ({ manifest, number: numberOf(manifest) }))
    .sort(
      (one, other) => other.number - one.number || (one.manifest.id < other.manifest.id ? 1 : -1),
    )
    .map(({ manifest }) => manifest);
}

export function computeCashFlowTotals(
  manifiestos: ManifiestoEntrega[],
  pedidos: Pedido[],
  catalogo: Producto[],
): CashFlowTotals {
  const { collected, cost } = sumCollections(manifiestos, pedidos, catalogo);
  // Orders are counted from `pedidos`, and from `pedidosIds` just when `pedidos` is null or
  // missing; an empty `pedidos` counts as 0.
  return {
    ingresosReales: collected,
    costoMercancia: cost,
    utilidadBruta: collected - cost,
    entregasEfectivas: sumOf(
      manifiestos,
      (manifest) => (manifest.pedidos ?? manifest.pedidosIds)?.length,
    ),
    porcentajeUtilidad: percentOf(collected - cost, collected),
  };
}
