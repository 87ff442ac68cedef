import { isRecord } from '@/core/documents/fieldKinds';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { foldText } from '@/core/text/foldText';
import type { Oferta } from '@/offers/record/oferta';
import { toLadderPrice } from './executionPlan';
import type {
  RotationExecutionPlan,
  RotationOfferMatch,
  RotationStrategySuggestion,
} from './rotationRecords';
import { getSuggestedUnitPrice } from './suggestedUnitPrice';

const NO_END = '2999-12-31';
const RESTING: ReadonlySet<string> = new Set(['PAUSADO', 'BORRADOR']);

const { compare: compareNames } = new Intl.Collator();

/** One that starts later counts: the goods have yet to come. */
const isActive = ({ estado = '', activo, fecha_fin }: Oferta, today: string) =>
  !RESTING.has(estado.toUpperCase()) && activo !== false && !(fecha_fin && fecha_fin < today);

const skusOfElement = (element: unknown): unknown[] =>
  isRecord(element)
    ? [element.sku, element.sku_lider, element.sku_bonificado, element.producto_sku]
    : [element];

function touchedSkus({
  condiciones,
  skuObsequio,
  beneficio,
  parametros_mecanica,
}: Oferta): string[] {
  const mechanics = beneficio ?? parametros_mecanica;
  const named = [
    condiciones?.sku,
    condiciones?.skus,
    skuObsequio,
    mechanics?.sku_bonificado,
    mechanics?.sku_lider,
    mechanics?.sku_hueso,
    mechanics?.skus_lider,
    mechanics?.skus_remate,
    mechanics?.skus_kit,
    mechanics?.productos_combo,
    mechanics?.productos_config,
  ];
  return named.flat().flatMap(skusOfElement).map(normalizeSkuKey).filter(Boolean);
}

function namesProduct(offer: Oferta, product: Producto): boolean {
  const name = foldText(product.nombre);
  return (
    touchedSkus(offer).includes(normalizeSkuKey(product.sku)) ||
    (name !== '' && [offer.nombre, offer.descripcion].some((text) => foldText(text).includes(name)))
  );
}

const trialPlan = (product: Producto): RotationExecutionPlan => ({
  suggestedUnitPrice: toLadderPrice(getSuggestedUnitPrice(product)),
  suggestedOrderQty: 4,
  targetClientCount: 4,
  executionWindowDays: 14,
  directorNote:
    'Pruebala primero en una base corta, mide recompra y solo luego escalas la activacion.',
});

function toMatch(
  offer: Oferta,
  isDirect: boolean,
  plan: RotationExecutionPlan,
): RotationOfferMatch {
  const { suggestedOrderQty: units, targetClientCount: clients, executionWindowDays: days } = plan;
  const end = offer.fecha_fin && offer.fecha_fin !== NO_END ? offer.fecha_fin : 'indefinida';
  const advice = isDirect
    ? `Esta oferta ya te sirve para salir a vender. Arrancala con ${clients} clientes foco, pedido sugerido de ${units} uds y respuesta comercial en ${days} dias.`
    : `La mecanica ya existe en el sistema. Adaptala a este SKU con ${units} uds por pedido, ${clients} clientes meta y seguimiento comercial en ${days} dias.`;
  return {
    id: offer.id,
    nombre: offer.nombre ?? '',
    estrategiaId: offer.estrategia_id ?? '',
    grupo: offer.grupo ?? '',
    vigencia: `${offer.fecha_inicio || 'Hoy'} -> ${end}`,
    matchType: isDirect ? 'SKU' : 'ESTRATEGIA',
    reason: isDirect
      ? 'La oferta toca este SKU de forma directa.'
      : `La oferta ya usa la estrategia ${offer.estrategia_id}.`,
    suggestedUnitPrice: plan.suggestedUnitPrice,
    suggestedOrderQty: units,
    targetClientCount: clients,
    executionWindowDays: days,
    directorNote: `${advice} ${plan.directorNote}`,
  };
}

/** Offers that name the product first, then those of a suggested strategy; each kind by name. */
export function matchOffersToSku(
  ofertas: readonly Oferta[],
  product: Producto,
  suggestions: readonly RotationStrategySuggestion[],
  today: string,
): RotationOfferMatch[] {
  const defaultPlan = suggestions[0] ?? trialPlan(product);
  const rank = ({ matchType }: RotationOfferMatch) => (matchType === 'SKU' ? 0 : 1);
  return ofertas
    .filter((offer) => isActive(offer, today))
    .flatMap((offer) => {
      const isDirect = namesProduct(offer, product);
      const ownPlan = suggestions.find(({ id }) => id === offer.estrategia_id);
      return isDirect || ownPlan ? toMatch(offer, isDirect, ownPlan ?? defaultPlan) : [];
    })
    .sort((a, b) => rank(a) - rank(b) || compareNames(a.nombre, b.nombre));
}
