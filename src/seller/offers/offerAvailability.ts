import type { Cliente } from '@/clients/record/cliente';
import { isRecord } from '@/core/documents/fieldKinds';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { ReglaActivacion } from '@/offers/record/activationRules';
import type { Oferta } from '@/offers/record/oferta';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';
import { indexProductsBySku } from '@/orders/card/productSearch';
import type { ItemPedido } from '@/orders/record/orderRecord';
import type { Producto } from '@/products/record/producto';
import { readOfferTerms } from '@/seller/offers/offerTerms';
import {
  NEVER_USED,
  NOT_IN_CART,
  type UsoOferta,
  type UsoOfertaCarrito,
} from '@/seller/offers/offerUsage';
import { sumUnits } from '@/seller/order/orderLines';

export interface OfferAvailabilityContext {
  lines: readonly ItemPedido[];
  client: Cliente;
  /** '' without a selected client. */
  clientId: string;
  /** Both by offer id. */
  usage: ReadonlyMap<string, UsoOferta>;
  cart: ReadonlyMap<string, UsoOfertaCarrito>;
  catalogo: readonly Producto[];
}

interface LimitKind {
  criteria: readonly string[];
  needsClient?: true;
  /** The maximum of a limit that states none; 1 when not given. */
  whenUnset?: number;
  used(usage: UsoOferta & UsoOfertaCarrito): number;
  reached(maximum: number): string;
  left?(rest: number, maximum: number): string;
}

/** In the order in which they are examined. Other kinds aren't enforced. */
const LIMIT_KINDS: readonly LimitKind[] = [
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
  {
    criteria: ['MAX_POR_DIA'],
    needsClient: true,
    used: (usage) => usage.unidadesClienteHoyHistorico + usage.unidadesCarrito,
    reached: (maximum) => `Límite de ${maximum} por día alcanzado.`,
    left: (rest, maximum) => `${rest} de ${maximum} usos disponibles hoy`,
  },
  {
    criteria: ['MAX_PEDIDOS'],
    used: (usage) => usage.pedidosUsadosHistorico,
    reached: (maximum) => `Límite total de ${maximum} pedidos alcanzado.`,
    left: (rest, maximum) => `${rest} de ${maximum} pedidos disponibles`,
  },
  {
    criteria: ['MAX_TOTAL_COPS'],
    whenUnset: 0,
    used: (usage) => usage.montoHoyHistorico + usage.montoCarrito,
    reached: () => 'Límite de monto total del día alcanzado.',
    left: (rest) => `${formatCOP(rest)} disponibles del límite hoy`,
  },
];

interface Verdict {
  passes: boolean;
  texts: string[];
}

function checkLimits({ id, limite_uso }: Oferta, context: OfferAvailabilityContext): Verdict {
  const limits = Array.isArray(limite_uso) ? limite_uso : [];
  const usage = {
    ...(context.usage.get(id) ?? NEVER_USED),
    ...(context.cart.get(id) ?? NOT_IN_CART),
  };
  const texts: string[] = [];
  for (const kind of LIMIT_KINDS) {
    const limit = limits.find(({ criterio }) =>
      kind.criteria.includes(String(criterio).toUpperCase()),
    );
    if (!limit || (kind.needsClient && !context.clientId)) continue;
    const maximum = toFiniteNumber(limit.valor) || (kind.whenUnset ?? 1);
    const rest = maximum - kind.used(usage);
    if (rest <= 0) return { passes: false, texts: [...texts, kind.reached(maximum)] };
    if (kind.left) texts.push(kind.left(rest, maximum));
  }
  return { passes: true, texts };
}

function holds(actual: number, operator: string, wanted: number): boolean {
  if (operator === '>=') return actual >= wanted;
  if (operator === '<=') return actual <= wanted;
  return operator === '=' && actual === wanted;
}

function countFailure({ operador, valor }: ReglaActivacion, count: number, what: string): string {
  const wanted = toFiniteNumber(valor);
  if (holds(count, operador, wanted)) return '';
  const missing = wanted > count ? `, faltan ${wanted - count}` : '';
  return `Requiere ${operador} ${wanted} ${what}. Tienes ${count}${missing}`;
}

const isAmong = (value: string | undefined, allowed: unknown) =>
  !!value && [allowed].flat().includes(value);

/** What the rule still asks for; '' when it is met. A criterion that isn't known here is met. */
function ruleFailure(rule: ReglaActivacion, context: OfferAvailabilityContext): string {
  const { lines, client } = context;
  const { operador } = rule;
  const valor: unknown = rule.valor;
  switch (rule.criterio) {
    case 'PEDIDO_MIN_VAL':
      return holds(sumLineSubtotals(lines), operador, toFiniteNumber(valor))
        ? ''
        : `El valor del pedido debe ser ${operador} ${formatCOP(toFiniteNumber(valor))}`;
    case 'SKU_MIN_QTY': {
      const wanted = isRecord(valor) ? valor : {};
      const sku = toTrimmedText(wanted.sku);
      const quantity = toFiniteNumber(wanted.cantidad);
      if (holds(sumUnits(lines.filter((line) => line.sku === sku)), operador, quantity)) return '';
      const name = indexProductsBySku(context.catalogo).get(sku)?.nombre || sku;
      return `Requiere ${operador} ${quantity} un. de ${name}.`;
    }
    case 'CLIENTE_SEGMENTO':
      return isAmong(client.segmento, valor) ? '' : 'No aplica para el segmento del cliente.';
    case 'CLIENTE_CANAL':
      return isAmong(client.canal, valor) ? '' : 'No aplica para el canal del cliente.';
    case 'PEDIDO_MIN_ITEMS':
      return countFailure(rule, new Set(lines.map(({ sku }) => sku)).size, 'productos diferentes');
    case 'PEDIDO_MIN_UNIDADES':
      return countFailure(rule, sumUnits(lines), 'unidades totales');
    default:
      return '';
  }
}

function checkRules(offer: Oferta, context: OfferAvailabilityContext): Verdict {
  const rules = offer.regla_activacion ?? [];
  const texts = rules.map((rule) => ruleFailure(rule, context)).filter(Boolean);
  const needsAll = (offer.operadorRegla || 'AND') === 'AND';
  return { passes: texts.length === 0 || (!needsAll && texts.length < rules.length), texts };
}

/** By usage limits and activation rules; whether the offer is in force plays no part. */
export function evaluateOfferAvailability(
  offer: Oferta | null | undefined,
  context: OfferAvailabilityContext,
): DisponibilidadOferta {
  if (!offer) {
    return { disponible: false, requisitos: ['Oferta inválida'], mensaje: 'Oferta no encontrada' };
  }
  const terms = readOfferTerms(offer);
  const limits = checkLimits(terms, context);
  const rules = limits.passes ? checkRules(terms, context) : { passes: false, texts: [] };
  const requisitos = [...limits.texts, ...rules.texts];
  const mensaje = rules.passes ? '¡Oferta disponible!' : requisitos.join(' • ');
  return { disponible: rules.passes, requisitos, mensaje };
}
