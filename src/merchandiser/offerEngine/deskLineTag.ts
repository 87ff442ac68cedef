import type { Oferta } from '@/offers/record/oferta';
import { offerLineTag } from '@/offers/record/offerLineTag';

/** The desk writes prefix and label in capitals; a plan's name stays as it is. */
export const buildOfferLineTag = (offer: Oferta, prefix: string): string =>
  offerLineTag({ ...offer, etiqueta: offer.etiqueta?.toUpperCase() }, prefix.toUpperCase());
