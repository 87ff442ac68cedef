import { readCalendarDate } from '@/core/calendar/calendarDates';
import type { Oferta } from '@/offers/record/oferta';

/** The plans that are switched on and whose dates include `today` ("YYYY-MM-DD"); a missing date sets no bound. */
export function offersInForce(ofertas: readonly Oferta[], today: string): Oferta[] {
  return ofertas.filter(
    ({ activo, fecha_inicio, fecha_fin }) =>
      activo &&
      readCalendarDate(fecha_inicio) <= today &&
      today <= (readCalendarDate(fecha_fin) || today),
  );
}
