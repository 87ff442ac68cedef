import { toFiniteNumber } from '@/core/formatting/numbers';
import { showWarningAlert } from '@/core/messages/alertService';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Oferta } from '@/offers/record/oferta';
import { isComboPlan, readOfferBenefit } from '@/offers/record/offerBenefit';
import { isTagOf } from '@/offers/record/offerLineTag';
import { offersInForce } from '@/offers/record/offersInForce';
import { withSubtotal } from '@/orders/admin-editor/adminOrderLines';
import { isComboLine, isFreeOfferLine } from '@/orders/card/orderLineRules';
import type { OfferApplicationContext, OfferOutcome } from '@/seller/offers/offerOutcome';
import { meetsOrderRules } from '@/seller/offers/offerVerdict';

const atFullPrice = (line: ItemPedido) => withSubtotal({ ...line, descuento: 0 });

/** The order without what one plan gave and no longer gives; the very same lines when all of it still holds. */
function withoutLostBenefit(
  offer: Oferta,
  context: OfferApplicationContext,
  apply: (offer: Oferta, context: OfferApplicationContext) => OfferOutcome,
  day: string,
): readonly ItemPedido[] {
  const { lines, catalogo } = context;
  const isInForce = !day || offersInForce([offer], day).length > 0;
  // Of a plan in force the bonuses have gone with the first change of units.
  const isOwn = (line: ItemPedido) =>
    line.oferta_aplicada_id === offer.id && !(isInForce && line.esBonificacion);
  // A combo that this plan has only discounted was bought like any other line.
  const isAdded = (line: ItemPedido) =>
    isOwn(line) && (isFreeOfferLine(line) || (isComboLine(line) && isComboPlan(offer)));
  // A combo names its own plan, also under the discount of another.
  const isDiscountedCombo = (line: ItemPedido) =>
    isComboLine(line) &&
    !isComboPlan(offer) &&
    toFiniteNumber(line.descuento) > 0 &&
    isTagOf(offer, line.tag);
  const isDiscounted = (line: ItemPedido) =>
    (isOwn(line) && !isAdded(line)) || isDiscountedCombo(line);
  if (!lines.some((line) => isOwn(line) || isDiscounted(line))) return lines;

  // At full price, or the discount itself could bring the order below its minimum.
  const bought = lines.filter((line) => !isAdded(line)).map(atFullPrice);
  const holds = isInForce && meetsOrderRules(offer, bought, catalogo);
  const bare = lines.map((line) => (isDiscounted(line) ? atFullPrice(line) : line));
  const renewed =
    holds && lines.some(isDiscounted) ? apply(offer, { ...context, lines: bare }).lines : undefined;

  const tiers = readOfferBenefit(offer).tiers ?? [];
  const kept = lines.flatMap((line, place) => {
    if (isAdded(line)) return holds ? line : [];
    if (!isDiscounted(line)) return line;
    const now = renewed?.[place];
    if (!now) {
      const plan = isOwn(line) ? undefined : line.oferta_aplicada_id;
      return { ...atFullPrice(line), tag: '', oferta_aplicada_id: plan };
    }
    // Any other percentage than a tier's was typed by somebody who may.
    const isOfTier = tiers.some(({ descuento }) => toFiniteNumber(descuento) === line.descuento);
    return isOfTier && toFiniteNumber(now.descuento) < toFiniteNumber(line.descuento) ? now : line;
  });
  return kept.length === lines.length && kept.every((line, place) => line === lines[place])
    ? lines
    : kept;
}

/**
 * Before an order is saved: null when its lines still earn what plans have given them. Otherwise the lines without it,
 * after a warning, so that nobody invoices a total that was never shown. `day` ("YYYY-MM-DD") is that of a new order,
 * which also loses what has ended since. A stored one gives '' and its lines as `stored`: what those don't earn either was
 * given by the office, which no plan binds, and stays.
 */
export function takeBackLostOffers(
  context: OfferApplicationContext,
  apply: (offer: Oferta, context: OfferApplicationContext) => OfferOutcome,
  day: string,
  stored: readonly ItemPedido[] = [],
): ItemPedido[] | null {
  const lost: string[] = [];
  let { lines } = context;
  for (const offer of context.offers) {
    const leftOf = (from: readonly ItemPedido[]) =>
      withoutLostBenefit(offer, { ...context, lines: from }, apply, day);
    if (leftOf(stored) !== stored) continue;
    const kept = leftOf(lines);
    if (kept !== lines) lost.push(offer.nombre || offer.id);
    lines = kept;
  }
  if (lost.length === 0) return null;
  showWarningAlert(
    `El pedido ya no cumple la condición de: ${lost.join(', ')}. Se ajustó el total; revísalo y guarda de nuevo.`,
  );
  return [...lines];
}
