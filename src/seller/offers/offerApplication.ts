import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Oferta } from '@/offers/record/oferta';
import {
  isComboPlan,
  isPercentage,
  readOfferBenefit,
  readProductDiscount,
} from '@/offers/record/offerBenefit';
import { offerLineTag } from '@/offers/record/offerLineTag';
import { applyBonusDozen, isBonusDozen } from '@/seller/offers/bonusDozen';
import { applyCombo } from '@/seller/offers/comboOffer';
import { applyOrderDiscount, applyProductDiscount } from '@/seller/offers/discountOffers';
import {
  freeLine,
  notConfigured,
  type OfferApplicationContext,
  type OfferOutcome,
  productOf,
  refused,
  withNewLine,
} from '@/seller/offers/offerOutcome';
import { readOfferTerms } from '@/seller/offers/offerTerms';

function applyGift(offer: Oferta, sku: string, context: OfferApplicationContext): OfferOutcome {
  const product = productOf(sku, context);
  if (!product) return refused('VENDEDOR_OFERTA_OBSEQUIO_NO_ENCONTRADO', sku);
  const units = toFiniteNumber(offer.cantidadObsequio) || 1;
  return withNewLine(
    offer,
    freeLine(offer, product, units, offerLineTag(offer, 'Regalo')),
    context,
  );
}

/**
 * What the offer makes of a seller's order; the first mechanics that it fits decide. A second gift or combo adds a
 * second line. The office and the merchandisers apply offers by rules of their own.
 */
export function applyOffer(stored: Oferta, context: OfferApplicationContext): OfferOutcome {
  const offer = readOfferTerms(stored);
  const benefit = readOfferBenefit(offer);
  const hasBenefit = Object.keys(benefit).length > 0;
  const discount = readProductDiscount(offer);

  if (hasBenefit && isBonusDozen(offer)) return applyBonusDozen(offer, benefit, context);
  if (offer.skuObsequio) return applyGift(offer, offer.skuObsequio, context);
  if (hasBenefit && isComboPlan(offer)) return applyCombo(offer, benefit, context);
  if (discount && !isPercentage(discount.percent)) return notConfigured(offer);
  if (discount) return applyProductDiscount(offer, discount.sku, discount.percent, context);
  return hasBenefit ? applyOrderDiscount(offer, benefit, context) : notConfigured(offer);
}
