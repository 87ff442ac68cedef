/*
 * Carries out the plans that lower prices by a percentage: on one product, on the whole order, by
 * volume tier, or on a pair. Each exported function settles the percentage, the products and
 * whether the order meets the condition; `discountSoldLines` then checks the percentage and builds
 * a new list of lines. A plan with unusable data ends in `notConfigured`, an order that still
 * lacks something in `unmet`, so the seller can tell the two apart.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import { buildOfferLineTag } from '@/merchandiser/offerEngine/deskLineTag';
import type { VolumeTier } from '@/offers/mechanics/beneficioOferta';
import type { Oferta } from '@/offers/record/oferta';
import { isPercentage, type ProductDiscount } from '@/offers/record/offerBenefit';
import { withPlanDiscount } from '@/orders/admin-editor/adminOrderLines';
import { isReturnOrExchangeLine } from '@/orders/card/orderLineRules';
import { getMinimumUnits } from '@/orders/card/productSearch';
import {
  applied,
  listPriceOf,
  notConfigured,
  type OfferApplicationContext,
  type OfferOutcome,
  productOf,
  unmet,
  withNewLine,
} from '@/seller/offers/offerOutcome';
import { isSoldLine, sumUnits } from '@/seller/order/orderLines';

const discounted = (line: ItemPedido, offer: Oferta, percent: number, prefix: string) =>
  withPlanDiscount(line, offer, percent, buildOfferLineTag(offer, prefix));

interface Discount {
  percent: number;
  prefix: string;
  /** What the success notice says. */
  told?: string;
  /** All sold lines when not given. */
  skus?: readonly string[];
}

/** Returns, exchanges, gifts and bonuses keep their tag and their plan. */
function discountSoldLines(
  offer: Oferta,
  lines: readonly ItemPedido[],
  { percent, prefix, told, skus }: Discount,
): OfferOutcome {
  if (!isPercentage(percent)) return notConfigured(offer);
  const isTaken = (line: ItemPedido) => isSoldLine(line) && (!skus || skus.includes(line.sku));
  return applied(
    lines.map((line) => (isTaken(line) ? discounted(line, offer, percent, prefix) : line)),
    told ? `${offer.nombre} - ${percent}% ${told}` : offer.nombre,
  );
}

/**
 * A product that the order holds just as a gift or a return isn't sold; a product discount then
 * adds a line of its own.
 */
const isSold = (sku: string, lines: readonly ItemPedido[]) =>
  lines.some((line) => line.sku === sku && isSoldLine(line));

/** On the product's sold lines, or on a new one of its minimum where the order has none. */
export function applyProductDiscount(
  offer: Oferta,
  { sku, percent }: ProductDiscount,
  context: OfferApplicationContext,
): OfferOutcome {
  const prefix = 'Descuento';
  if (isSold(sku, context.lines)) {
    return discountSoldLines(offer, context.lines, { percent, prefix, skus: [sku] });
  }
  const product = productOf(sku, context);
  // An unknown product counts as price 0 and is refused below together with one that has no list
  // price, since there is nothing to take a percentage from.
  const precio = product ? listPriceOf(product, context) : 0;
  if (!product || precio <= 0 || !isPercentage(percent)) return notConfigured(offer);
  const line: ItemPedido = {
    sku,
    nombre: product.nombre,
    precio,
    unidades: getMinimumUnits(product),
    subtotal: 0,
    empaque: product.empaque || 'UNIDAD',
    presentacion: product.presentacion,
  };
  return withNewLine(offer, discounted(line, offer, percent, prefix), context);
}

/**
 * The count uses the same test as the discount, so it matches the lines changed. It counts lines:
 * of five lines with one gift among them, the notice says 4.
 */
export const applyClearance = (offer: Oferta, percent: number, lines: readonly ItemPedido[]) =>
  discountSoldLines(offer, lines, {
    percent,
    prefix: `Rematazo ${percent}%`,
    told: `aplicado a ${lines.filter(isSoldLine).length} productos`,
  });

/** Free units count towards a tier. */
export function applyTiers(
  offer: Oferta,
  tiers: readonly VolumeTier[],
  lines: readonly ItemPedido[],
): OfferOutcome {
  const units = sumUnits(lines.filter((line) => !isReturnOrExchangeLine(line)));
  const [first] = tiers;
  // The highest tier reached wins. With tiers of 10 units at 5% and 20 units at 8%, an order of 24
  // passes both, and the descending sort puts 20 first, giving 8%; an order of 7 reaches none. The
  // filter returns a new array, so the sort leaves the plan's own tiers in their order.
  const [reached] = tiers
    .filter(({ cantidad }) => cantidad <= units)
    .sort((a, b) => b.cantidad - a.cantidad);
  if (!first) return notConfigured(offer);
  if (!reached) return unmet(`Requiere al menos ${first.cantidad} unidades`);
  const percent = toFiniteNumber(reached.descuento);
  const told = `por ${units} unidades`;
  return discountSoldLines(offer, lines, { percent, prefix: `Escalera ${percent}%`, told });
}

/** A leading product together with a slow one. */
export function applyPair(
  offer: Oferta,
  skus: readonly string[],
  percent: number,
  lines: readonly ItemPedido[],
): OfferOutcome {
  // Checked before any line is touched, so one half of the pair alone gets no discount. Once both
  // are sold, the discount goes to the sold lines of these products and the rest of the order
  // keeps its prices.
  if (!skus.every((sku) => isSold(sku, lines))) {
    return unmet('Debe agregar ambos productos del combo');
  }
  const told = 'descuento combo aplicado';
  return discountSoldLines(offer, lines, { percent, prefix: `Combo ${percent}%`, told, skus });
}
