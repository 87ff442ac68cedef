import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { ReglaActivacion } from '@/offers/record/activationRules';
import type { Oferta } from '@/offers/record/oferta';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';
import { readOfferTerms } from '@/seller/offers/offerTerms';
import {
  NEVER_USED,
  NOT_IN_CART,
  type UsoOferta,
  type UsoOfertaCarrito,
} from '@/seller/offers/offerUsage';
import {
  DAY_AND_TOTAL_LIMITS,
  judgeOffer,
  type LimitKind,
  type OfferUse,
  orderRuleFailure,
} from '@/seller/offers/offerVerdict';

export interface OfferAvailabilityContext {
  lines: readonly ItemPedido[];
  client: Cliente;
  /** '' without a selected client. */
  clientId: string;
  /** Both by offer id. */
  usage: ReadonlyMap<string, UsoOferta>;
  cart: ReadonlyMap<string, UsoOfertaCarrito>;
  catalogo: readonly Producto[];
  /** The lists whose items the rules on segment and channel name. */
  segmentos?: readonly MaestroItem[];
  canales?: readonly MaestroItem[];
}

/** In the order in which they are examined. Other kinds aren't enforced. */
const LIMIT_KINDS: readonly LimitKind<OfferUse>[] = [
  {
    criteria: ['MAX_FACTURA', 'FACTURA'],
    used: (usage) => usage.unidadesCarrito,
    reached: (maximum) => `Límite de ${maximum} por factura alcanzado.`,
  },
  {
    criteria: ['MAX_CLIENTE'],
    needsClient: true,
    used: (usage) => usage.unidadesClienteHistorico + usage.unidadesCarrito,
    reached: (maximum) => `Límite de ${maximum} unidades por cliente alcanzado.`,
    left: (rest, maximum) => `${rest} de ${maximum} por cliente disponibles`,
  },
  ...DAY_AND_TOTAL_LIMITS,
];

/** Editors store the id of a list's item, clients hold its name. */
function isAmong(value: string | undefined, allowed: unknown, items: readonly MaestroItem[]) {
  const stored: unknown[] = [allowed].flat();
  const names = items.filter(({ id }) => stored.includes(id)).map(({ nombre }) => nombre);
  return !!value && [...stored, ...names].includes(value);
}

function ruleFailure(rule: ReglaActivacion, context: OfferAvailabilityContext): string {
  const { client, segmentos = [], canales = [] } = context;
  switch (rule.criterio) {
    case 'CLIENTE_SEGMENTO':
      return isAmong(client.segmento, rule.valor, segmentos)
        ? ''
        : 'No aplica para el segmento del cliente.';
    case 'CLIENTE_CANAL':
      return isAmong(client.canal, rule.valor, canales)
        ? ''
        : 'No aplica para el canal del cliente.';
    default:
      return orderRuleFailure(rule, context.lines, context.catalogo);
  }
}

/** By usage limits and activation rules; whether the offer is in force plays no part. */
export function evaluateOfferAvailability(
  offer: Oferta | null | undefined,
  context: OfferAvailabilityContext,
): DisponibilidadOferta {
  if (!offer) {
    return { disponible: false, requisitos: ['Oferta inválida'], mensaje: 'Oferta no encontrada' };
  }
  return judgeOffer(readOfferTerms(offer), {
    limitKinds: LIMIT_KINDS,
    usage: {
      ...(context.usage.get(offer.id) ?? NEVER_USED),
      ...(context.cart.get(offer.id) ?? NOT_IN_CART),
    },
    hasClient: !!context.clientId,
    ruleFailure: (rule) => ruleFailure(rule, context),
  });
}
