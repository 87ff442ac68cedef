import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import { valuesForList } from '@/core/rules/priceLists';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { Oferta } from '@/offers/record/oferta';
import { isPercentage } from '@/offers/record/offerBenefit';
import { offerLineTag } from '@/offers/record/offerLineTag';
import {
  listPriceOf,
  notConfigured,
  type OfferApplicationContext,
  type OfferOutcome,
  productOf,
  refused,
  withNewLine,
} from '@/seller/offers/offerOutcome';
import type { OrderPriceList } from '@/seller/order/orderPriceList';

interface ComboPart {
  product: Producto;
  qty: number;
}

/** A plain 0 is meant: the combo is free. */
export function fixedPrice(stated: unknown, { id, name }: OrderPriceList): number | undefined {
  if (!isRecord(stated)) {
    const price = Number(toTrimmedText(stated) || Number.NaN);
    return price >= 0 ? price : undefined;
  }
  return valuesForList(stated, { id, nombre: name })
    .map(Number)
    .find((price) => price > 0);
}

/** Pesos; undefined when no price is found. The plan keeps the values of both modes. */
function comboPrice(
  benefit: BeneficioOferta,
  parts: readonly ComboPart[],
  context: OfferApplicationContext,
): number | undefined {
  if (benefit.modo_combo !== 'descuento' && (benefit.precio_combo ?? null) !== null) {
    return fixedPrice(benefit.precio_combo, context.priceList);
  }
  const percent = Math.max(toFiniteNumber(benefit.descuento_combo), 0);
  const worths = parts.map(({ product, qty }) => listPriceOf(product, context) * qty);
  if (!isPercentage(percent) || worths.some((worth) => worth <= 0)) return undefined;
  const sum = worths.reduce((total, worth) => total + worth, 0);
  return sum - (sum * percent) / 100;
}

/** Adds the combo as one line with its parts. */
export function applyCombo(
  offer: Oferta,
  benefit: BeneficioOferta,
  context: OfferApplicationContext,
): OfferOutcome {
  const parts: ComboPart[] = [];
  for (const { sku, cantidad } of benefit.productos_combo ?? []) {
    const product = productOf(sku, context);
    if (!product) return refused('VENDEDOR_PRODUCTO_NO_ENCONTRADO', sku);
    parts.push({ product, qty: toFiniteNumber(cantidad) || 1 });
  }
  if (parts.length === 0) return refused('VENDEDOR_OFERTA_COMBO_SIN_PRODUCTO');
  const precio = comboPrice(benefit, parts, context);
  if (precio === undefined) return notConfigured(offer);
  const combo = {
    sku: 'COMBO',
    nombre: offer.nombre ?? '',
    precio,
    unidades: 1,
    subtotal: precio,
    tag: offerLineTag(offer, 'Combo'),
    empaque: 'COMBO',
    componentes: parts.map(({ product, qty }) => ({
      sku: product.sku,
      qty,
      nombre: product.nombre,
      presentacion: product.presentacion ?? '',
    })),
    oferta_aplicada_id: offer.id,
  };
  return withNewLine(offer, combo, context);
}
