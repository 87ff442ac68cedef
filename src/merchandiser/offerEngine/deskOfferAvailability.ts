/*
 * Judges whether an offer may be used on the order under way. `evaluateDeskOffer` adds up what the
 * current lines already use, joins it to the past use and gives both to `judgeOffer`, together
 * with the kinds of limit that the desk knows. The past use must be counted for the same client
 * and without the order shown, or that order's units would count twice.
 */
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { countsFor } from '@/merchandiser/offerEngine/deskOfferUsage';
import type { Oferta } from '@/offers/record/oferta';
import { type LimiteUso, readUsageLimits } from '@/offers/record/usageLimits';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';
import { NEVER_USED, type UsoOferta } from '@/seller/offers/offerUsage';
import {
  DAY_AND_TOTAL_LIMITS,
  judgeOffer,
  type LimitKind,
  type OfferUse,
  orderRuleFailure,
} from '@/seller/offers/offerVerdict';
import { sumUnits } from '@/seller/order/orderLines';

export interface DeskAvailabilityContext {
  lines: readonly ItemPedido[];
  /** '' without a client. */
  clientCode: string;
  catalogo: readonly Producto[];
  /** By offer id. */
  pastUse: ReadonlyMap<string, UsoOferta>;
}

interface DeskUse extends OfferUse {
  /** Of the order under way, as the limits per invoice and per client count them. */
  invoiceUnits: number;
}

/** Other kinds aren't enforced at the desk. */
const LIMIT_KINDS: readonly LimitKind<DeskUse>[] = [
  {
    criteria: ['FACTURA'],
    used: (use) => use.invoiceUnits,
    reached: (maximum) => `Límite de ${maximum} unidades por factura alcanzado`,
  },
  {
    criteria: ['MAX_CLIENTE'],
    needsClient: true,
    // With 8 units on earlier orders and 3 on this one, 11 count against the maximum. The notice
    // mentions the earlier 8 because they can't be seen on the order.
    used: (use) => use.unidadesClienteHistorico + use.invoiceUnits,
    reached: (maximum, { unidadesClienteHistorico: before }) =>
      `Límite de ${maximum} unid por cliente alcanzado${before > 0 ? ` (ya usado ${before} unid)` : ''}`,
    left: (rest, maximum) => `${rest} de ${maximum} por cliente disponibles`,
  },
  ...DAY_AND_TOTAL_LIMITS,
];

/** The editor's limit per client holds for the single invoice too. */
function withInvoiceLimit(limit: LimiteUso): LimiteUso[] {
  // A maximum of 12 becomes two limits, first as FACTURA and then as it was. The FACTURA kind
  // doesn't ask for a client. Criterion and field are compared in capitals, so the stored case
  // doesn't matter.
  const isOfEditor = `${limit.criterio} ${limit.campo}`.toUpperCase() === 'MAX_CLIENTE LIMITE_USO';
  return isOfEditor ? [{ ...limit, criterio: 'FACTURA' }, limit] : [limit];
}

/** Rules on the client count as met here. */
export function evaluateDeskOffer(
  offer: Oferta,
  { lines, clientCode, catalogo, pastUse }: DeskAvailabilityContext,
): DisponibilidadOferta {
  // The stricter count, for the day and total limits. A line tagged "Oferta Combo" without a plan
  // id adds to `invoiceUnits` below, but is counted here just when its tag also holds the offer's
  // label or id.
  const ownLines = lines.filter((line) => countsFor(line, offer, 'others'));
  return judgeOffer(
    { ...offer, limite_uso: readUsageLimits(offer).flatMap(withInvoiceLimit) },
    {
      limitKinds: LIMIT_KINDS,
      usage: {
        ...(pastUse.get(offer.id) ?? NEVER_USED),
        invoiceUnits: sumUnits(lines.filter((line) => countsFor(line, offer, 'perClient'))),
        unidadesCarrito: sumUnits(ownLines),
        montoCarrito: sumLineSubtotals(ownLines),
      },
      hasClient: !!clientCode,
      // Takes all lines, not just the offer's own, because an order rule looks at the whole order.
      ruleFailure: (rule) => orderRuleFailure(rule, lines, catalogo),
    },
  );
}
