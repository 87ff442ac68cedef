/*
 * Turns a chosen offer into new order lines or into the reason why it can't be applied.
 * `applyDeskOffer` reads the benefit and tries the known shapes in a fixed order. Combos and gifts
 * are built here as lines of their own; percentage discounts go to the desk's discount functions
 * and bonus dozens to the seller's. Lines, prices and products come in through the context, and
 * the outcome goes back to the caller, who has to put it on the order.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ComponenteItem, ItemPedido } from '@/core/records/orderRecord';
import {
  applyClearance,
  applyPair,
  applyProductDiscount,
  applyTiers,
} from '@/merchandiser/offerEngine/deskDiscounts';
import { buildOfferLineTag } from '@/merchandiser/offerEngine/deskLineTag';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { Oferta } from '@/offers/record/oferta';
import {
  isComboPlan,
  isPercentage,
  readComboMode,
  readOfferBenefit,
  readProductDiscount,
} from '@/offers/record/offerBenefit';
import { getStrategyFamily } from '@/offers/strategies/strategyFamily';
import { applyEachLeader, applyLeaders } from '@/seller/offers/bonusDozen';
import { fixedPrice } from '@/seller/offers/comboOffer';
import {
  applied,
  listPriceOf,
  notConfigured,
  type OfferApplicationContext,
  type OfferOutcome,
  productOf,
  refused,
  withNewLine,
} from '@/seller/offers/offerOutcome';

/** Plans of the other families are carried out in the shop, not on the order. */
const ORDER_CHANGING_FAMILIES = ['DOCENA', 'COMBO', 'ESCALERA', 'REMATE'];

/** The new line shows on the card; only a refusal needs words. */
function addQuietly(offer: Oferta, line: ItemPedido, context: OfferApplicationContext) {
  // The plan's id ties the line to this offer: when use is counted, a line with an id counts for
  // that plan alone, whatever its tag says.
  const outcome = withNewLine(
    offer,
    { ...line, descuento: 0, oferta_aplicada_id: offer.id },
    context,
  );
  return outcome.lines ? { lines: outcome.lines } : outcome;
}

/**
 * The combo becomes a single line of one unit that lists its products as components. Its price is
 * either the plan's fixed one or the sum of the list prices less the percentage.
 */
function addCombo(
  offer: Oferta,
  benefit: BeneficioOferta,
  context: OfferApplicationContext,
): OfferOutcome {
  const entries = benefit.productos_combo ?? [];
  const componentes: ComponenteItem[] = [];
  const worths: number[] = [];
  for (const { sku, cantidad } of entries) {
    const product = productOf(sku, context);
    // Leaving early makes `componentes` shorter than `entries`, and the check after the loop then
    // refuses the whole combo instead of selling it with a product missing.
    if (!product) break;
    // A missing or zero quantity counts as one.
    const qty = toFiniteNumber(cantidad) || 1;
    componentes.push({ sku, qty, nombre: product.nombre });
    worths.push(listPriceOf(product, context) * qty);
  }
  if (entries.length === 0 || componentes.length < entries.length) {
    return refused('VENDEDOR_OFERTA_COMBO_SIN_PRODUCTO');
  }

  const percent = toFiniteNumber(benefit.descuento_combo);
  const isPriced = isPercentage(percent) && worths.every((worth) => worth > 0);
  const listValue = worths.reduce((sum, worth) => sum + worth, 0);
  // Two units at 10 and one at 5 are worth 25; at 20% the combo costs 25 - 500 / 100 = 20. One
  // component without a price, or an unusable percentage, makes this 0, which is refused below
  // unless the plan has a fixed price.
  const reduced = isPriced ? listValue - (listValue * percent) / 100 : 0;
  const isFixed = readComboMode(benefit) === 'precio_fijo';
  const precio = isFixed ? fixedPrice(benefit.precio_combo, context.priceList) : reduced;
  if (!precio) return notConfigured(offer);
  const combo = {
    sku: `COMBO-${offer.id}`,
    nombre: offer.nombre ?? '',
    tag: buildOfferLineTag(offer, 'Oferta Combo'),
    unidades: 1,
    precio,
    subtotal: precio,
    empaque: 'COMBO',
    componentes,
  };
  return addQuietly(offer, combo, context);
}

/**
 * Reached after no usable product discount was found. A plan of type DESCUENTO_PRODUCTO without a
 * quantity is stopped, or it would hand out one free unit instead of a discount. For other plans a
 * quantity of 3 gives three units, and a missing or negative one gives a single unit.
 */
function addGift(offer: Oferta, sku: string, context: OfferApplicationContext): OfferOutcome {
  const units = toFiniteNumber(offer.condiciones?.cantidad);
  // A discount that has lost its percentage.
  if (offer.tipo === 'DESCUENTO_PRODUCTO' && !units) return notConfigured(offer);
  const product = productOf(sku, context);
  if (!product) return refused('VENDEDOR_OFERTA_OBSEQUIO_NO_ENCONTRADO', sku);
  const gift = {
    sku,
    nombre: product.nombre,
    tag: buildOfferLineTag(offer, 'Oferta Obsequio'),
    unidades: units > 0 ? units : 1,
    precio: 0,
    subtotal: 0,
    empaque: product.empaque_venta || 'UNIDAD',
  };
  return addQuietly(offer, gift, context);
}

/** Null for a benefit that is no bonus dozen. */
function applyDozen(
  offer: Oferta,
  benefit: BeneficioOferta,
  context: OfferApplicationContext,
): OfferOutcome | null {
  const { modo_aplicacion: mode, productos_config = [], skus_lider = [], sku_lider } = benefit;
  if (mode === 'independiente' && productos_config.length > 0) {
    // Each leader has its own step here. Entries without a positive one can't be counted by and
    // are left out; the plan fails just when none remains.
    const usable = productos_config.filter(({ cada_unidades }) => cada_unidades > 0);
    return usable.length > 0 ? applyEachLeader(offer, usable, context) : notConfigured(offer);
  }
  if (mode === 'suma' && skus_lider.length > 0) {
    return applyLeaders(offer, benefit, { leaders: skus_lider, addsLeaders: true }, context);
  }
  // The form with a single leader needs all four values. If one is missing or zero, null lets
  // `applyDeskOffer` go on to its last step. A plan whose mode is set but whose list is empty
  // comes through here too.
  return sku_lider &&
    benefit.cada_unidades &&
    benefit.sku_bonificado &&
    benefit.bonificacion_cantidad
    ? applyLeaders(offer, benefit, { leaders: [sku_lider], addsLeaders: false }, context)
    : null;
}

/** What the offer makes of the desk's order; the first shape that it fits decides. */
export function applyDeskOffer(offer: Oferta, context: OfferApplicationContext): OfferOutcome {
  const { lines } = context;
  const benefit = readOfferBenefit(offer);
  const hasBenefit = Object.keys(benefit).length > 0;
  // Combos go first because their `descuento_combo` is also read by the pair check further down.
  if (hasBenefit && isComboPlan(offer)) return addCombo(offer, benefit, context);

  const discount = readProductDiscount(offer);
  if (discount) return applyProductDiscount(offer, discount, context);
  // Has to follow the product discount: a plan that names a product in its conditions would
  // otherwise be given away as a gift.
  if (offer.condiciones?.sku) return addGift(offer, offer.condiciones.sku, context);

  const { descuento_agresivo: clearance = 0, tiers, sku_lider, sku_hueso } = benefit;
  if (clearance > 0) return applyClearance(offer, clearance, lines);
  // An empty list of tiers also stops here and is reported as not configured.
  if (tiers) return applyTiers(offer, tiers, lines);
  if (sku_lider && sku_hueso && benefit.descuento_combo) {
    return applyPair(offer, [sku_lider, sku_hueso], benefit.descuento_combo, lines);
  }
  const dozen = applyDozen(offer, benefit, context);
  if (dozen) return dozen;

  // No shape fitted. A plan of an order-changing family lacks data at this point and is refused;
  // one of another family succeeds with a notice and no new lines, provided it has a benefit at
  // all.
  const family = getStrategyFamily(offer.estrategia_id || offer.tipo || '');
  return hasBenefit && !ORDER_CHANGING_FAMILIES.includes(family)
    ? applied(undefined, offer.nombre)
    : notConfigured(offer);
}
