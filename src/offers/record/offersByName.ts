import type { Oferta } from '@/offers/record/oferta';

const spanish = new Intl.Collator('es', { numeric: true });

/** The database's own order would leave out a plan without a name, and nobody could switch it off. */
export const offersByName = (ofertas: readonly Oferta[]): Oferta[] =>
  ofertas.toSorted((a, b) => spanish.compare(a.nombre ?? '', b.nombre ?? ''));
