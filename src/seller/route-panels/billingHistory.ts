import { daysBetween, readCalendarDate } from '@/core/calendar/calendarDates';
import {
  type SugerenciaHistorial,
  USUAL_FREQUENCY_DAYS,
} from '@/seller/indicators/purchaseSuggestion';

export type Rotation = 'ALTA' | 'MEDIA' | 'BAJA';
export type StockLevel = 'short' | 'tight' | 'ample';

/** Stock is measured against the suggestion, and against no fewer units than these. */
const LEAST_COMPARED_UNITS = 10;

export const hasPurchases = (row: SugerenciaHistorial): boolean =>
  row.unidadesSugeridas > 0 || row.unidadesHistorial > 0;

export const matchesProductSearch = (row: SugerenciaHistorial, search: string): boolean =>
  !search.trim() ||
  [row.nombre, row.sku].some((text) => text.toLowerCase().includes(search.toLowerCase()));

/** How lately the client bought the product, measured in visits; null for one never bought. */
export function rotationOf(
  row: Pick<SugerenciaHistorial, 'fechaUltimaCompra' | 'unidadesHistorial'>,
  frequencyDays: number,
  today: string,
): Rotation | null {
  const bought = readCalendarDate(row.fechaUltimaCompra.slice(0, 10));
  if (!bought || !row.unidadesHistorial) return null;
  // The day of the purchase counts as the first.
  const days = daysBetween(bought, today) + 1;
  const betweenVisits = frequencyDays > 0 ? frequencyDays : USUAL_FREQUENCY_DAYS;
  if (days <= betweenVisits) return 'ALTA';
  return days > 2 * betweenVisits ? 'BAJA' : 'MEDIA';
}

export function stockLevelOf(
  row: Pick<SugerenciaHistorial, 'stockDisponible' | 'unidadesSugeridas'>,
): StockLevel {
  const cover = row.stockDisponible / Math.max(row.unidadesSugeridas, LEAST_COMPARED_UNITS);
  if (cover < 0.5) return 'short';
  return cover > 1.5 ? 'ample' : 'tight';
}
