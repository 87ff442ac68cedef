import { isRecord } from '@/core/documents/fieldKinds';
import { rememberForList } from '@/core/lists/rememberForList';
import { getManifestOrderIds, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';

export interface ManifestNumbers {
  /** By manifest id. */
  numbers: ReadonlyMap<string, string>;
  /** The manifest that lists an order, by order id. */
  manifestIds: ReadonlyMap<string, string>;
}

function readManifestNumber(record: unknown): string {
  if (!isRecord(record)) return '';
  return toTrimmedText(
    record.numeroManifiesto ??
      record.numero_manifiesto ??
      record.manifiestoNumero ??
      record.nroManifiesto ??
      record.consecutivo ??
      record.codigo ??
      record.numero,
  );
}

/** The orders change far more often than the manifests. */
const listedOrders = rememberForList((manifests: readonly ManifiestoEntrega[]) => {
  const manifestIds = new Map<string, string>();
  for (const { id, pedidosIds, pedidoIds, pedidos_ids, pedidos } of manifests) {
    for (const list of [pedidosIds, pedidoIds, pedidos_ids, pedidos]) {
      for (const orderId of getManifestOrderIds({ pedidos: list })) manifestIds.set(orderId, id);
    }
  }
  return manifestIds;
});

/** A manifest's own number holds over one that an order remembers of it. */
export function collectManifestNumbers(
  manifests: readonly ManifiestoEntrega[],
  orders: readonly Pedido[],
): ManifestNumbers {
  const numbers = new Map<string, string>();
  for (const order of orders) {
    const number =
      order.manifiestoId && (readManifestNumber(order) || readManifestNumber(order.manifiesto));
    if (number) numbers.set(toTrimmedText(order.manifiestoId), number);
  }
  for (const manifest of manifests) {
    const number = readManifestNumber(manifest);
    if (number) numbers.set(manifest.id, number);
  }
  return { numbers, manifestIds: listedOrders(manifests) };
}

/** Asks the incident's source, then its order, then the manifests; the first that knows is believed. */
export function manifestOfIncident(
  source: { pedidoId?: string; manifiestoId?: string },
  order: Pedido | undefined,
  { numbers, manifestIds }: ManifestNumbers,
): { manifiestoId: string; numeroManifiesto: string } {
  const listing = manifestIds.get(toTrimmedText(source.pedidoId)) ?? '';
  const manifiestoId = toTrimmedText(source.manifiestoId || order?.manifiestoId || listing);
  const own = [source, order, order?.manifiesto].map(readManifestNumber).find(Boolean);
  return {
    manifiestoId,
    numeroManifiesto: own ?? numbers.get(manifiestoId) ?? numbers.get(listing) ?? '',
  };
}
