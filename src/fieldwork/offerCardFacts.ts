/*
 * Turns an offer record into the short texts of its card. The combo price and the discount
 * percentage are worked out first, because together they decide the kind, the headline and the
 * tags of the products. Benefits, conditions and limits can each be stored in more than one form,
 * so the helpers try the forms in a fixed order and take the first that holds a value. Nothing is
 * kept between calls, and the offer isn't changed.
 */
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import { getPriceForList, valuesForList } from '@/core/rules/priceLists';
import type { Oferta } from '@/offers/record/oferta';
import { readOfferBenefit, readProductDiscount } from '@/offers/record/offerBenefit';
import { readUsageLimits } from '@/offers/record/usageLimits';

export type OfferKind = 'COMBO / PACK' | 'DESCUENTO' | 'OBSEQUIO' | 'GENERAL';

/** What the card of an offer says. */
export interface OfferCardFacts {
  kind: OfferKind;
  headline: string;
  requirement: string;
  limit: string;
  validity: string;
  /**
   * Independent of `kind`: an offer with both a combo price and a percentage is a combo and still
   * has this set.
   */
  hasDiscount: boolean;
  /** An older plan may name a product twice. `tag` is "" for none. */
  products: { sku: string; tag: string }[];
}

export const dollarAmount = (pesos: number) => `$${formatDeviceCount(pesos)}`;

/** Pesos; 0 without a list. */
export const cardPrice = (product: Producto | undefined, listId: string): number =>
  listId ? getPriceForList(product, listId) : 0;

function comboPrice(oferta: Oferta, listId: string): number {
  const { modo_combo, precio_combo } = readOfferBenefit(oferta);
  // A combo that was changed to a discount keeps its former price, which nobody is charged.
  if (!precio_combo || modo_combo === 'descuento')
    return toFiniteNumber(oferta.condiciones?.precioFijo);
  // A plain value is one price for all lists.
  if (typeof precio_combo !== 'object') return toFiniteNumber(precio_combo);
  // Otherwise the prices are keyed by list: { ibague: 800, tolima: 900 } gives 900 for the list
  // "TOLIMA".
  return toFiniteNumber(valuesForList(precio_combo, { id: listId })[0]);
}

function coveredSkus(oferta: Oferta): string[] {
  const { productos_combo = [], skus_remate = [], skus_kit = [] } = readOfferBenefit(oferta);
  // Copied, because the loop below adds to it and the offer's own array must stay as it is.
  const skus = [...(oferta.condiciones?.skus ?? [])];
  for (const sku of [
    oferta.condiciones?.sku,
    ...productos_combo.map((part) => part.sku),
    ...skus_remate,
    ...skus_kit,
  ]) {
    // Only SKUs added here are checked for duplicates; those that `condiciones.skus` itself
    // repeats stay. With skus ["B"], sku "A" and a combo part "A" the result is ["B", "A"].
    if (sku && !skus.includes(sku)) skus.push(sku);
  }
  return skus;
}

function kindOf(
  { condiciones }: Oferta,
  price: number,
  percent: number,
): Pick<OfferCardFacts, 'kind' | 'headline'> {
  // The order sets the precedence: a price of 900 with a discount of 10 percent gives the headline
  // "$900", not "10% OFF".
  if (price > 0) return { kind: 'COMBO / PACK', headline: dollarAmount(price) };
  if (percent > 0) return { kind: 'DESCUENTO', headline: `${percent}% OFF` };
  if (condiciones?.sku && condiciones.cantidad)
    return { kind: 'OBSEQUIO', headline: `PAGUE ${condiciones.cantidad} LLEVE +` };
  return { kind: 'GENERAL', headline: 'Beneficio' };
}

function requirementOf({ condiciones, regla_activacion = [] }: Oferta): string {
  // Takes the value of the first rule with this criterion, whatever its operator.
  const ruled = (criterio: string) =>
    toFiniteNumber(regla_activacion.find((rule) => rule.criterio === criterio)?.valor);
  // A minimum in the conditions wins; when it is missing or 0, the activation rule is asked.
  const pesos = toFiniteNumber(condiciones?.montoMinimo) || ruled('PEDIDO_MIN_VAL');
  const units = toFiniteNumber(condiciones?.cantidadMinima) || ruled('PEDIDO_MIN_UNIDADES');
  // Only one minimum fits the card, so an amount hides a minimum of units.
  if (pesos > 0) return dollarAmount(pesos);
  return units > 0 ? `${units} Und.` : 'Sin Mínimo';
}

/** The kinds that the order cards hold to. */
const LIMIT_TEXTS = new Map<string, (most: number) => string>([
  ['MAX_CLIENTE', (most) => `${most} / Cliente`],
  ['MAX_POR_DIA', (most) => `${most} / Día`],
  ['MAX_PEDIDOS', (most) => `${most} Pedidos`],
  ['MAX_TOTAL_COPS', (most) => `${dollarAmount(most)} / Día`],
]);

function limitOf(oferta: Oferta): string {
  const { limite_uso } = oferta;
  // The older form is a single object with a limit per customer; an array is the newer form, which
  // `readUsageLimits` handles below.
  const older = Array.isArray(limite_uso) ? 0 : toFiniteNumber(limite_uso?.limite_por_cliente);
  if (older > 0) return `${older} / Cliente`;
  // Criteria without a text give an empty array, which `flatMap` drops, so the first limit that
  // has a text is shown: MAX_REGION 1 followed by MAX_CLIENTE 6 reads "6 / Cliente".
  const [text = 'Ilimitado'] = readUsageLimits(oferta).flatMap(
    ({ criterio, valor }) => LIMIT_TEXTS.get(criterio)?.(toFiniteNumber(valor)) ?? [],
  );
  return text;
}

export function offerCardFacts(oferta: Oferta, listId: string): OfferCardFacts {
  const price = comboPrice(oferta, listId);
  // `||` rather than `??`, so that a blank or zero percentage falls through to the next source.
  const percent =
    toFiniteNumber(oferta.porcentajeDescuento) ||
    toFiniteNumber(oferta.condiciones?.descuentoPct) ||
    (readProductDiscount(oferta)?.percent ?? 0);
  // The quantity in the combo comes before the percentage, and that before the price. In a combo
  // of $900 with two units of A, A is tagged "x2" and another covered product "$900".
  const tagOf = (sku: string) => {
    const part = readOfferBenefit(oferta).productos_combo?.find((entry) => entry.sku === sku);
    if (part) return `x${part.cantidad ?? 1}`;
    if (percent > 0) return `${percent}%`;
    return price > 0 ? dollarAmount(price) : '';
  };
  return {
    ...kindOf(oferta, price, percent),
    requirement: requirementOf(oferta),
    limit: limitOf(oferta),
    validity: oferta.fecha_fin === '2999-12-31' ? 'Indefinida' : (oferta.fecha_fin ?? ''),
    hasDiscount: percent > 0,
    products: coveredSkus(oferta).map((sku) => ({ sku, tag: tagOf(sku) })),
  };
}
