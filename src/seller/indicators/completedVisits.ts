import type { VisitaCliente } from '@/core/records/visitRecords';
import { visitDateKey } from '@/seller/identity/recordDates';
import type { SignedInSeller } from '@/seller/identity/signedInSeller';
import { isVisitCompleted } from '@/seller/identity/visitRecord';
import type { IndexedVisit } from '@/seller/index/vendorDataIndex';

export interface VisitSources {
  /** The seller's own. */
  indexed: readonly IndexedVisit[];
  /** Everybody's. */
  history: readonly VisitaCliente[];
  /** Recorded on this device. */
  local: readonly VisitaCliente[];
}

/** The seller's finished visits of a day; of a visit that several sources hold, the version of the later source. */
export function completedVisitsOn(
  date: string,
  seller: SignedInSeller,
  sources: VisitSources,
): VisitaCliente[] {
  const isDoneThatDay = (visit: VisitaCliente) =>
    visitDateKey(visit) === date && isVisitCompleted(visit);
  const visits: VisitaCliente[] = [
    ...sources.indexed
      .filter((visit) => visit.completed && visit.date === date)
      .map((visit) => ({ ...visit, clienteCodigo: visit.clientId, fecha: date })),
    ...sources.history.filter((visit) => isDoneThatDay(visit) && seller.ownsVisit(visit)),
    ...sources.local.filter(isDoneThatDay),
  ];
  return [...new Map(visits.map((visit, place) => [visit.id || place, visit])).values()];
}
