import { toFiniteNumber } from '@/core/formatting/numbers';
import { getLineUnits, isAnnulledAsWritten } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Oferta } from '@/offers/record/oferta';
import { readUsageLimits } from '@/offers/record/usageLimits';
import { NEVER_USED, type UsoOferta } from '@/seller/offers/offerUsage';

/** Units per invoice and per client also count whatever is tagged "Oferta"; the other limits go by the plan's id. */
export type LimitScope = 'perClient' | 'others';

/** A line that names a plan counts for that one alone; other lines go by their tag. */
export function countsFor(line: ItemPedido, offer: Oferta, scope: LimitScope): boolean {
  if (line.oferta_aplicada_id) return line.oferta_aplicada_id === offer.id;
  const words = [offer.etiqueta || offer.nombre, scope === 'perClient' ? 'Oferta' : offer.id];
  return words.some((word) => !!word && !!line.tag?.includes(word));
}

/** Nearly every line is. Asking each one anew is quicker than keeping the answers by order. */
const isPlain = ({ oferta_aplicada_id, tag }: ItemPedido) =>
  !oferta_aplicada_id && (!tag || tag === 'Base' || tag === 'Sugerido');

/** Which offers a line may count for; worked out once for each plan id and each tag. */
function createCandidates(offers: readonly Oferta[]) {
  const known = new Map<string, Oferta[]>();
  return (line: ItemPedido) => {
    const key = line.oferta_aplicada_id ? `id ${line.oferta_aplicada_id}` : `tag ${line.tag}`;
    const found =
      known.get(key) ??
      offers.filter(
        (offer) => countsFor(line, offer, 'perClient') || countsFor(line, offer, 'others'),
      );
    known.set(key, found);
    return found;
  };
}

export interface UseScope {
  clientCode: string;
  /** Of the daily limits. */
  day: string;
  /** The stored order on the desk, whose lines count as those under way. */
  shownOrderId?: string;
}

/** By the id of each offer that has limits, in one pass over the orders. */
export function countPastUse(
  orders: readonly Pedido[],
  offers: readonly Oferta[],
  { clientCode, day, shownOrderId }: UseScope,
): Map<string, UsoOferta> {
  const usage = new Map<string, UsoOferta>();
  const lastCountedOrder = new Map<string, Pedido>();
  const limited = offers.filter((offer) => readUsageLimits(offer).length > 0);
  const candidatesOf = createCandidates(limited);
  for (const order of limited.length > 0 ? orders : []) {
    if (order.id === shownOrderId || isAnnulledAsWritten(order)) continue;
    for (const line of order.items ?? []) {
      if (isPlain(line)) continue;
      for (const offer of candidatesOf(line)) {
        const used = usage.get(offer.id) ?? { ...NEVER_USED };
        usage.set(offer.id, used);
        const clientUnits = order.clienteId === clientCode ? getLineUnits(line) : 0;
        if (countsFor(line, offer, 'perClient')) used.unidadesClienteHistorico += clientUnits;
        if (!countsFor(line, offer, 'others')) continue;
        if (lastCountedOrder.get(offer.id) !== order) used.pedidosUsadosHistorico += 1;
        lastCountedOrder.set(offer.id, order);
        if (order.fecha !== day) continue;
        used.unidadesClienteHoyHistorico += clientUnits;
        used.montoHoyHistorico += toFiniteNumber(line.subtotal);
      }
    }
  }
  return usage;
}
