import type { Oferta } from '@/offers/record/oferta';

const OFFER_WORDS = ['OFERTA', 'COMBO', 'OBSEQUIO', 'DESCUENTO'];

const labelOf = ({ etiqueta, nombre = '' }: Oferta) => etiqueta?.trim() || nombre;

/** Whether `offerLineTag` made the tag for this plan, before whatever word and in whatever case. */
export function isTagOf(offer: Oferta, tag: string | null | undefined): boolean {
  const label = labelOf(offer).toLowerCase();
  const written = tag?.toLowerCase() ?? '';
  return label !== '' && (written === label || written.endsWith(`: ${label}`));
}

/** The plan's own label, with a word before it that tells an offer where the label has none. */
export function offerLineTag(offer: Oferta, prefix: string): string {
  const label = offer.etiqueta?.trim() ?? '';
  const tellsOffer = OFFER_WORDS.some((word) => label.toUpperCase().includes(word));
  return tellsOffer ? label : `${prefix}: ${labelOf(offer)}`;
}
