import { toFiniteNumber } from '@/core/formatting/numbers';
import { requestedUnits } from '@/core/records/orderReadings';
import type { ComponenteItem, ItemPedido } from '@/core/records/orderRecord';

/** What the card lets the user change on a line. */
export type EditableLineField = 'unidades' | 'precio' | 'descuento' | 'empaque';

export interface LineFlags {
  isReturnOrExchange: boolean;
  isCombo: boolean;
  isOffer: boolean;
  isBlocked: boolean;
  isBonus: boolean;
  unitsLocked: boolean;
  priceLocked: boolean;
}

/** Tags are free text; only this spelling makes a line a return. */
export const isReturnLine = ({ tag }: Pick<ItemPedido, 'tag'>) => !!tag?.includes('Devolución');

export const isReturnOrExchangeLine = (line: Pick<ItemPedido, 'tag'>) =>
  isReturnLine(line) || !!line.tag?.includes('Cambio');

export const isComboLine = ({ componentes }: Pick<ItemPedido, 'componentes'>) =>
  !!componentes?.length;

/** What an offer gives away: the offer decides its units. */
export const isFreeOfferLine = ({ oferta_aplicada_id, precio }: ItemPedido) =>
  !!oferta_aplicada_id && toFiniteNumber(precio) === 0;

export function getLineFlags(line: ItemPedido, isOrdenLocked: boolean): LineFlags {
  const tag = line.tag?.toLowerCase() ?? '';
  const isReturnOrExchange = isReturnOrExchangeLine(line);
  const isCombo = isComboLine(line);
  const isOffer = ['oferta', 'descuento', 'obsequio'].some((word) => tag.includes(word));
  const isBlocked = !!line.bloqueado;
  const priceLocked = isOrdenLocked || isCombo || isOffer || isBlocked;
  return {
    isReturnOrExchange,
    isCombo,
    isOffer,
    isBlocked,
    isBonus: !!line.esBonificacion,
    unitsLocked: priceLocked || isReturnOrExchange || isFreeOfferLine(line),
    priceLocked,
  };
}

/** What a delivery did to the line; null when it was delivered in full or not yet. */
export function getLineDeliveryBadge(line: ItemPedido): 'NO RECIBIDO' | 'PARCIAL' | null {
  const outcome = line.entregaTag?.toUpperCase();
  if (outcome === 'PARCIAL' || outcome === 'NO RECIBIDO') return outcome;

  const requested = requestedUnits(line);
  if (requested > 0 && line.cantidadEntregada !== undefined) {
    // An emptied field reads as 0: nothing was delivered.
    const delivered = Number(line.cantidadEntregada);
    if (delivered <= 0) return 'NO RECIBIDO';
    if (delivered < requested) return 'PARCIAL';
  }

  const tag = line.tag?.toLowerCase() ?? '';
  if (tag.includes('no recibido')) return 'NO RECIBIDO';
  return tag.includes('parcial') ? 'PARCIAL' : null;
}

const spanishNames = new Intl.Collator('es', { sensitivity: 'base' });

/** Parts of a combo in the order in which they are shown and printed. */
export function sortComboComponents(
  componentes: ComponenteItem[] | null | undefined,
): { name: string; quantity: number }[] {
  return (componentes ?? [])
    .map(({ nombre, sku, qty, cantidad }) => ({
      name: nombre || sku || 'Producto',
      quantity: toFiniteNumber(qty ?? cantidad) || 1,
    }))
    .sort((a, b) => spanishNames.compare(a.name, b.name));
}

/** Words that make a tag worth a badge, by the badge's look. */
const BADGE_WORDS = {
  'tag-oferta': ['oferta', 'descuento', 'combo', 'sugerido', 'obsequio'],
  'tag-reponer': ['devolución', 'cambio'],
} as const;

/** Class of the badge that shows the tag; null for a tag that isn't shown. */
export function getTagBadgeClass(tag: string | null | undefined): keyof typeof BADGE_WORDS | null {
  const text = tag?.toLowerCase() ?? '';
  if (BADGE_WORDS['tag-oferta'].some((word) => text.includes(word))) return 'tag-oferta';
  return BADGE_WORDS['tag-reponer'].some((word) => text.includes(word)) ? 'tag-reponer' : null;
}
