import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import { normalizeStatusText } from '@/dispatch/delivery-rules/deliveryValues';

const RANK_BY_STATE: ReadonlyMap<string, 1 | 3> = new Map([
  ['ANULADO', 3],
  ['RECHAZADO', 3],
  ['ENTREGADO', 1],
  ['FACTURADO', 1],
  ['ENVIADO', 1],
]);

/** From 0, nothing delivered yet, to 4, to be delivered again. */
export function getOrderOutcomeRank({ estado, entregaInfo }: Pedido): 0 | 1 | 2 | 3 | 4 {
  const status = normalizeStatusText(entregaInfo?.status);
  if (status === 'REENVIO') return 4;
  const rank = RANK_BY_STATE.get(normalizeStatusText(estado)) ?? 0;
  return status === 'ENTREGADO PARCIAL' && rank !== 3 ? 2 : rank;
}

/** Milliseconds of the order's last activity. */
function getOrderActivityMillis({ updatedAt, entregaInfo, createdAt, fecha }: Pedido): number {
  const moments = [updatedAt, entregaInfo?.fechaEntrega, createdAt, fecha];
  return Math.max(...moments.map(readTimestampMillis));
}

function invoiceKey({ facturaNum, id }: Pedido): string {
  const invoice = toTrimmedText(facturaNum);
  return invoice ? `F::${invoice.toUpperCase()}` : toTrimmedText(id);
}

function replaces(candidate: Pedido, present: Pedido, manifestId: string): boolean {
  if (manifestId) {
    const [isCandidateOn, isPresentOn] = [candidate, present].map(
      ({ manifiestoId }) => toTrimmedText(manifiestoId) === manifestId,
    );
    if (isCandidateOn !== isPresentOn) return Boolean(isCandidateOn);
  }
  const later = getOrderActivityMillis(candidate) - getOrderActivityMillis(present);
  return later === 0 ? getOrderOutcomeRank(candidate) >= getOrderOutcomeRank(present) : later > 0;
}

/**
 * One order for each invoice number: the one that stands on the manifest, else the one with the latest
 * activity, else the one of higher rank. The list keeps its order.
 */
export function dedupeOrdersByInvoice(
  orders: readonly (Pedido | undefined)[],
  manifestId = '',
): Pedido[] {
  const byInvoice = new Map<string, Pedido>();
  for (const order of orders) {
    const key = order ? invoiceKey(order) : '';
    if (!order || !key) continue;
    const present = byInvoice.get(key);
    if (!present || replaces(order, present, manifestId.trim())) byInvoice.set(key, order);
  }
  return [...byInvoice.values()];
}
