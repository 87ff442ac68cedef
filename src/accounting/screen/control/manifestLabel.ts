import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';

/** The manifest that delivered the order; "" for none. */
export const deliveringManifestId = (order: Pedido): string =>
  toTrimmedText(order.registroEntrega?.manifiestoId || order.manifiestoId);

/** The number of the order's manifest, "Manual" without a manifest, "—" while the number is unknown. */
export function manifestLabel(order: Pedido, numbers: ReadonlyMap<string, string>): string {
  const id = deliveringManifestId(order);
  return id ? numbers.get(id) || '—' : 'Manual';
}
