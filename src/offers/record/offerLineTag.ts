import type { Oferta } from '@/offers/record/oferta';

const OFFER_WORDS = ['OFERTA', 'COMBO', 'OBSEQUIO', 'DESCUENTO'];

/** The plan's own label, with a word before it that tells an offer where the label has none. */
export function offerLineTag({ etiqueta, nombre = '' }: Oferta, prefix: string): string {
  const label = etiqueta?.trim() ?? '';
  const tellsOffer = OFFER_WORDS.some((word) => label.toUpperCase().includes(word));
  return tellsOffer ? label : `${prefix}: ${label || nombre}`;
}
