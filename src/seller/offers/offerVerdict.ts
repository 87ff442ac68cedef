// What the seller's card and the merchandiser's desk have in common when they ask whether an offer is available.
// Each counts the use in its own way, and has limits and rules of its own.
import { isRecord } from '@/core/documents/fieldKinds';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { ReglaActivacion } from '@/offers/record/activationRules';
import type { Oferta } from '@/offers/record/oferta';
import { readUsageLimits } from '@/offers/record/usageLimits';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';
import { indexProductsBySku } from '@/orders/card/productSearch';
import type { UsoOferta, UsoOfertaCarrito } from '@/seller/offers/offerUsage';
import { sumUnits } from '@/seller/order/orderLines';

export type OfferUse = UsoOferta & UsoOfertaCarrito;

export interface LimitKind<Use> {
  criteria: readonly string[];
  needsClient?: true;
  /** The maximum of a limit that states none; 1 when not given. */
  whenUnset?: number;
  used(usage: Use): number;
  reached(maximum: number, usage: Use): string;
  left?(rest: number, maximum: number): string;
}

export const DAY_AND_TOTAL_LIMITS: readonly LimitKind<OfferUse>[] = [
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

export interface OfferJudge<Use> {
  /** In the order in which they are examined. */
  limitKinds: readonly LimitKind<Use>[];
  usage: Use;
  hasClient: boolean;
  /** What the rule still asks for; '' when it is met. */
  ruleFailure(rule: ReglaActivacion): string;
}

interface Verdict {
  passes: boolean;
  texts: string[];
}

function checkLimits<Use>(
  offer: Oferta,
  { limitKinds, usage, hasClient }: OfferJudge<Use>,
): Verdict {
  const limits = readUsageLimits(offer);
  const texts: string[] = [];
  for (const kind of limitKinds) {
    const limit = limits.find(({ criterio }) =>
      kind.criteria.includes(String(criterio).toUpperCase()),
    );
    if (!limit || (kind.needsClient && !hasClient)) continue;
    const maximum = toFiniteNumber(limit.valor) || (kind.whenUnset ?? 1);
    const rest = maximum - kind.used(usage);
    if (rest <= 0) return { passes: false, texts: [...texts, kind.reached(maximum, usage)] };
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

/** What a rule on the order's lines still asks for; '' when it is met, as every other kind of rule is here. */
export function orderRuleFailure(
  rule: ReglaActivacion,
  lines: readonly ItemPedido[],
  catalogo: readonly Producto[],
): string {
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
      const name = indexProductsBySku(catalogo).get(sku)?.nombre || sku;
      return `Requiere ${operador} ${quantity} un. de ${name}.`;
    }
    case 'PEDIDO_MIN_ITEMS':
      return countFailure(rule, new Set(lines.map(({ sku }) => sku)).size, 'productos diferentes');
    case 'PEDIDO_MIN_UNIDADES':
      return countFailure(rule, sumUnits(lines), 'unidades totales');
    default:
      return '';
  }
}

function checkRules(offer: Oferta, ruleFailure: (rule: ReglaActivacion) => string): Verdict {
  const rules = offer.regla_activacion ?? [];
  const texts = rules.map(ruleFailure).filter(Boolean);
  const needsAll = (offer.operadorRegla || 'AND') === 'AND';
  return { passes: texts.length === 0 || (!needsAll && texts.length < rules.length), texts };
}

/** Rules on the client count as met: a sale itself can move the client to another channel. */
export const meetsOrderRules = (
  offer: Oferta,
  lines: readonly ItemPedido[],
  catalogo: readonly Producto[],
): boolean => checkRules(offer, (rule) => orderRuleFailure(rule, lines, catalogo)).passes;

/** The limits up to the first that is reached; when none is, all rules. */
export function judgeOffer<Use>(offer: Oferta, judge: OfferJudge<Use>): DisponibilidadOferta {
  const limits = checkLimits(offer, judge);
  const rules = limits.passes ? checkRules(offer, judge.ruleFailure) : { passes: false, texts: [] };
  const requisitos = [...limits.texts, ...rules.texts];
  const mensaje = rules.passes ? '¡Oferta disponible!' : requisitos.join(' • ');
  return { disponible: rules.passes, requisitos, mensaje };
}
