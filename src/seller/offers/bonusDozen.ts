import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { BeneficioOferta, DozenProduct } from '@/offers/mechanics/beneficioOferta';
import type { Oferta } from '@/offers/record/oferta';
import {
  applied,
  freeLine,
  notConfigured,
  type OfferApplicationContext,
  type OfferOutcome,
  productOf,
  unmet,
  withNewLine,
} from '@/seller/offers/offerOutcome';
import { isSoldLine, sumUnits } from '@/seller/order/orderLines';

export const isBonusDozen = ({ tipo, estrategia_id }: Oferta) =>
  tipo === 'DOCENA_13' || estrategia_id === 'DOCENA_13';

/** How far the order has come towards the free units. Only sold units lead to them. */
function measure(
  terms: Partial<DozenProduct>,
  leaders: readonly string[],
  context: OfferApplicationContext,
) {
  const batch = toFiniteNumber(terms.cada_unidades);
  const bought = sumUnits(
    context.lines.filter((line) => leaders.includes(line.sku) && isSoldLine(line)),
  );
  return {
    batch,
    bought,
    missing: Math.max(batch - bought, 0),
    earned: Math.floor(bought / batch) * toFiniteNumber(terms.bonificacion_cantidad),
    names: leaders.map((sku) => productOf(sku, context)?.nombre || sku).join(', '),
  };
}

/** Sets the free units: applying the offer again never adds to them. Null without a product or a unit to give. */
function grantBonus(
  offer: Oferta,
  sku: string | undefined,
  units: number,
  context: OfferApplicationContext,
): OfferOutcome | null {
  const product = productOf(sku, context);
  if (!product || units <= 0) return null;
  const bonus = {
    ...freeLine(offer, product, units, offer.etiqueta || 'Bonificación'),
    bloqueado: true,
    esBonificacion: true,
  };
  // In orders of earlier versions a discount on the whole order put its own id on the bonus lines too.
  const isOfOffer = (id: unknown) =>
    id === offer.id || context.offers.some((other) => other.id === id && !isBonusDozen(other));
  const place = context.lines.findIndex(
    (line) => line.esBonificacion && line.sku === bonus.sku && isOfOffer(line.oferta_aplicada_id),
  );
  const lines = context.lines.map((line, at) =>
    at === place ? { ...line, unidades: units } : line,
  );
  return withNewLine(offer, bonus, context, place < 0 ? undefined : lines);
}

/** Each leading product earns its own bonus; one that does is a success. */
export function applyEachLeader(
  offer: Oferta,
  leaders: readonly DozenProduct[],
  context: OfferApplicationContext,
): OfferOutcome {
  if (leaders.some(({ cada_unidades }) => toFiniteNumber(cada_unidades) <= 0)) {
    return notConfigured(offer);
  }
  const notes: string[] = [];
  const earnedBySku = new Map<string | undefined, number>();
  let lines: ItemPedido[] | undefined;
  for (const terms of leaders) {
    const { batch, bought, missing, earned, names } = measure(terms, [terms.sku_lider], context);
    if (missing > 0) {
      notes.push(`${names}: Requiere ${batch} unidades. Tienes ${bought}. Faltan ${missing}.`);
      continue;
    }
    const sku = terms.sku_bonificado;
    // Two leaders may earn the same product.
    const total = earned + (earnedBySku.get(sku) ?? 0);
    earnedBySku.set(sku, total);
    const granted = grantBonus(offer, sku, total, { ...context, lines: lines ?? context.lines });
    if (granted?.lines) lines = granted.lines;
    else if (granted) notes.push(`Error de stock para ${productOf(sku, context)?.nombre}`);
  }
  if (lines) return applied(lines, offer.nombre);
  return notes.length > 0 ? unmet(notes.join('\n')) : {};
}

export interface DozenLeaders {
  leaders: readonly string[];
  /** The plan adds up several products. */
  addsLeaders: boolean;
  /** Answer with the units that are required, however many were bought. */
  isShortAnyway?: boolean;
}

/** One bonus for the units of all the leaders together. */
export function applyLeaders(
  offer: Oferta,
  benefit: BeneficioOferta,
  { leaders, addsLeaders, isShortAnyway }: DozenLeaders,
  context: OfferApplicationContext,
): OfferOutcome {
  const { batch, bought, missing, earned, names } = measure(benefit, leaders, context);
  if (batch <= 0) return notConfigured(offer);
  if (missing > 0 || isShortAnyway) {
    const wanted = addsLeaders
      ? `DOCENA_13 (suma) requiere ${batch} unidades en total de: ${names}`
      : `DOCENA_13 requiere ${batch} unidades de ${names}`;
    return unmet(`${wanted}. Tienes ${bought} en el carrito. Faltan ${missing} unidades.`);
  }
  return (
    grantBonus(offer, benefit.sku_bonificado, earned, context) ??
    unmet('No hay producto bonificado configurado o cantidad es 0')
  );
}

/** Free units for every full batch of the leading products. */
export function applyBonusDozen(
  offer: Oferta,
  benefit: BeneficioOferta,
  context: OfferApplicationContext,
): OfferOutcome {
  const { modo_aplicacion: mode, productos_config = [], skus_lider = [], sku_lider } = benefit;
  if (mode === 'independiente' && productos_config.length > 0) {
    return applyEachLeader(offer, productos_config, context);
  }
  const namesBonus = !!benefit.sku_bonificado && toFiniteNumber(benefit.bonificacion_cantidad) > 0;
  const addsLeaders = mode === 'suma' && skus_lider.length > 0 && namesBonus;
  const leaders = addsLeaders ? skus_lider : sku_lider ? [sku_lider] : [];
  return applyLeaders(
    offer,
    benefit,
    { leaders, addsLeaders, isShortAnyway: !namesBonus },
    context,
  );
}
