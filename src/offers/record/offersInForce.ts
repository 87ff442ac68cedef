import { readCalendarDate } from '@/core/calendar/calendarDates';
import type { Oferta } from '@/offers/record/oferta';

/** Whether the plan's dates include `day` ("YYYY-MM-DD"); a missing date sets no bound. */
const isDatedFor = ({ fecha_inicio, fecha_fin }: Partial<Oferta>, day: string): boolean =>
  readCalendarDate(fecha_inicio) <= day && day <= (readCalendarDate(fecha_fin) || day);

/** The plans that are switched on and whose dates include `today`. */
export function offersInForce(ofertas: readonly Oferta[], today: string): Oferta[] {
  return ofertas.filter((offer) => offer.activo && isDatedFor(offer, today));
}
