import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { Oferta } from '@/offers/record/oferta';
import type { OfferLineUse } from '@/seller/index/vendorDataIndex';

/** An offer in force as lines refer to it. */
export interface ActiveOfferKey {
  id: string;
  /** Trimmed, lower case, like `label`. */
  idKey: string;
  label: string;
}

/** How much of an offer was used before the current order. */
export interface UsoOferta {
  /** Units bought by the selected client. */
  unidadesClienteHistorico: number;
  unidadesClienteHoyHistorico: number;
  /** Orders of any client. */
  pedidosUsadosHistorico: number;
  /** Pesos sold today to any client. */
  montoHoyHistorico: number;
}

/** How much of an offer the current order uses. */
export interface UsoOfertaCarrito {
  unidadesCarrito: number;
  /** Pesos. */
  montoCarrito: number;
}

export const NEVER_USED: Readonly<UsoOferta> = {
  unidadesClienteHistorico: 0,
  unidadesClienteHoyHistorico: 0,
  pedidosUsadosHistorico: 0,
  montoHoyHistorico: 0,
};

export const NOT_IN_CART: Readonly<UsoOfertaCarrito> = { unidadesCarrito: 0, montoCarrito: 0 };

export const toOfferKeys = (offers: readonly Oferta[]): ActiveOfferKey[] =>
  offers
    .filter(({ id }) => id)
    .map(({ id, etiqueta, nombre }) => ({
      id,
      idKey: id.trim().toLowerCase(),
      label: firstFilledText(etiqueta, nombre).toLowerCase(),
    }));

/** Ids of the offers that a line belongs to: the one that it names, else those that its tag mentions. */
function matchOfferIds(
  line: Pick<ItemPedido, 'oferta_aplicada_id' | 'tag'>,
  active: readonly ActiveOfferKey[],
): string[] {
  const named = toTrimmedText(line.oferta_aplicada_id);
  if (active.some(({ id }) => id === named)) return [named];
  const tag = toTrimmedText(line.tag).toLowerCase();
  const mentions = (word: string) => word !== '' && tag.includes(word);
  return active
    .filter(({ idKey, label }) => mentions(label) || mentions(idKey))
    .map(({ id }) => id);
}

/** The lines of earlier orders by the id of their offer. Most lines are plain ones with the same tag. */
export function groupLinesByOffer(
  offerLines: readonly OfferLineUse[],
  active: readonly ActiveOfferKey[],
): Map<string, OfferLineUse[]> {
  const groups = new Map<string, OfferLineUse[]>(active.map(({ id }) => [id, []]));
  const idsByTag = new Map<string, string[]>();
  for (const line of groups.size > 0 ? offerLines : []) {
    const { directOfferId, tag } = line;
    if (!idsByTag.has(tag)) idsByTag.set(tag, matchOfferIds({ tag }, active));
    const ids = groups.has(directOfferId) ? [directOfferId] : idsByTag.get(tag);
    for (const id of ids ?? []) groups.get(id)?.push(line);
  }
  return groups;
}

export interface UsageScope {
  /** Of the selected client, upper case. */
  clientAliases: readonly string[];
  /** `YYYY-MM-DD`. */
  date: string;
  /** The saved order on the card, whose lines count as the cart's. */
  shownOrderId: string | null;
}

function sumUsage(lines: readonly OfferLineUse[], scope: UsageScope): UsoOferta {
  const usage = { ...NEVER_USED };
  const orderIds = new Set<string>();
  const isAlias = (key: string) => scope.clientAliases.includes(key);
  for (const line of lines) {
    if (line.orderId === scope.shownOrderId) continue;
    const units =
      isAlias(line.clientId) || line.clientIdentifiers.some(isAlias) ? line.quantity : 0;
    orderIds.add(line.orderId);
    usage.unidadesClienteHistorico += units;
    if (line.date !== scope.date) continue;
    usage.unidadesClienteHoyHistorico += units;
    usage.montoHoyHistorico += line.subtotal;
  }
  return { ...usage, pedidosUsadosHistorico: orderIds.size };
}

/** By offer id. */
export function computeOfferUsage(
  linesByOffer: ReadonlyMap<string, readonly OfferLineUse[]>,
  scope: UsageScope,
): Map<string, UsoOferta> {
  return new Map(Array.from(linesByOffer, ([id, lines]) => [id, sumUsage(lines, scope)]));
}

/** By offer id. */
export function computeCartUsage(
  lines: readonly ItemPedido[],
  active: readonly ActiveOfferKey[],
): Map<string, UsoOfertaCarrito> {
  const cart = new Map<string, UsoOfertaCarrito>();
  for (const line of lines) {
    for (const id of matchOfferIds(line, active)) {
      const { unidadesCarrito, montoCarrito } = cart.get(id) ?? NOT_IN_CART;
      cart.set(id, {
        unidadesCarrito: unidadesCarrito + toFiniteNumber(line.unidades),
        montoCarrito: montoCarrito + toFiniteNumber(line.subtotal),
      });
    }
  }
  return cart;
}
