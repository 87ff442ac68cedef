import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Oferta } from '@/offers/record/oferta';
import { readDiscountPercent, readOfferBenefit } from '@/offers/record/offerBenefit';

const LONGEST = 50;
const NOTHING_TO_SAY = 'Ver detalle';

/** Of prices by list, the smallest above 0. */
function lowestComboPrice(plan: Oferta): number {
  const price = readOfferBenefit(plan).precio_combo ?? 0;
  const prices = (typeof price === 'object' ? Object.values(price) : [price])
    .map((pesos) => toFiniteNumber(pesos))
    .filter((pesos) => pesos > 0);
  return prices.length > 0 ? Math.min(...prices) : 0;
}

/** What a plan does, in one line. */
export function mainActionText(plan: Oferta): string {
  const text = plan.beneficios_cliente || plan.descripcion;
  if (text) return text.length > LONGEST ? `${text.slice(0, LONGEST)}...` : text;
  if (plan.tipo === 'DESCUENTO_PRODUCTO') return `${readDiscountPercent(plan)}% de Descuento.`;
  const isDiscounted = readOfferBenefit(plan).modo_combo === 'descuento';
  if (plan.tipo === 'COMBO' && !isDiscounted)
    return `Precio fijo: $${formatDeviceCount(lowestComboPrice(plan))}.`;
  return NOTHING_TO_SAY;
}

/** A copy for the detail: without a description of its own it shows what the list said. */
export function withShownDescription(plan: Oferta): Oferta {
  const text = mainActionText(plan);
  return plan.descripcion || text === NOTHING_TO_SAY ? { ...plan } : { ...plan, descripcion: text };
}
